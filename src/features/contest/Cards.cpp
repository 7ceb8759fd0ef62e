#include "features/contest/Cards.h"

#include "client/looks/AvatarCopy.h"
#include "client/session/MessageReading.h"
#include "model/config/rules/Faces.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using namespace MessageReading;

void ShowOutfit(AvatarCopy& avatar, const BestSetEntryData& entry, Gestures gestures) {
    constexpr float pause = 3, untilFirst = 1;
    PlayerFaceData looks = LooksOf(entry.gender, entry.skinTone, entry.wornItems);
    looks.defaultFaceAnimationIndex = ConfigData::GetIndexOfFaceAnimation(entry.faceExpression);
    avatar.Wear(looks);
    const AnimationNames gesture = entry.bodyExpression;
    if (gesture == AnimationNames::Idle || gesture == AnimationNames::None) return;
    const float shorter = gestures == Gestures::InStep ? avatar.LongestPlayTime() - avatar.PlayTimeOf(gesture) : 0;
    avatar.Repeat(gesture, pause + shorter, gestures == Gestures::AtOnce ? 0 : untilFirst);
}

BestSetEntryData OwnOutfit(AnimationNames body, AnimationNames face) {
    const PlayerData& me = Me();
    BestSetEntryData entry;
    entry.gender = me.gender;
    entry.skinTone = me.skinColorIndex;
    entry.bodyExpression = body;
    entry.faceExpression = face;
    entry.wornItems = me.GetPlayerWearWearablesAndWeaponBlockTypes();
    entry.itemData = me.GetPlayerWearWearablesAndWeaponInventoryDatas();
    entry.name = StaticPlayer::theRealPlayername;
    entry.id = me.playerId;
    entry.entryTicks = EventDates::GetTheBestSetStartTime(false).ticks;
    entry.entryTheme = EventDates::GetCurrentTheBestSetTheme();
    if (!me.clanTag.empty()) {
        entry.faction = me.clanFaction;
        entry.clanTag = me.clanTag;
    }
    return entry;
}

std::string ThemeOf(const BestSetEntryData& entry) {
    const std::string theme =
        entry.entryTheme.empty() ? EventDates::GetTheBestSetThemeFromTicks(entry.entryTicks) : entry.entryTheme;
    return theme.empty() ? "" : Text("SET_THEME", {Text(theme)});
}
