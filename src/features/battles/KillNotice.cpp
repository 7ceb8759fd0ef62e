// Kills in battles: the server tells the two players, and a notice next to the battle button shows it.
#include <deque>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/rules/Faces.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
struct KillInfo {
    bool myKill = false;
    std::string otherPlayer;
    PlayerFaceData looks;
    int gems = 0, experience = 0;
};

class BattleKillNotification : public GameplayUISpecialNotification {
public:
    void ShowWhenPossible(KillInfo kill) { IsFree() ? Show(kill) : waitingKills.push_back(std::move(kill)); }

private:
    void CustomSetup() override {
        Forget();
        if (!node->Find("KillNotice")) Layouts::Load("KillNotice", node);
    }
    void Forget() override { waitingKills.clear(); }
    void ShowNext() override {
        if (waitingKills.empty()) return;
        Show(waitingKills.front());
        waitingKills.pop_front();
    }
    void Show(const KillInfo& kill) {
        if (kill.myKill) AudioManager::Play(SoundType::BattleKill);
        Part<Figure>("KillNotice/Face")->ShowHead(kill.looks);
        Part<Image>("KillNotice/Frame")->sprite = UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(
            {BlockType::None, kill.myKill ? InventoryItemType::Seed : InventoryItemType::Weapon});
        Part<Label>("KillNotice/What")
            ->SetText(kill.myKill ? "<#7CF080FF>" + Text("YOU_KILLED") + "</color>"
                                  : "<#FF9A88FF>" + Text("KILLED_BY") + "</color>");
        Part<Label>("KillNotice/Name")->SetText(kill.otherPlayer);
        const bool hasReward = kill.gems > 0 || kill.experience > 0;
        Part<Label>("KillNotice/Reward")
            ->SetText(hasReward ? fmt::format("+{} {}   +{} XP", kill.gems,
                                              TextManager::GetCurrencyText(Currency::Gem, kill.gems), kill.experience)
                                : "");
        Reveal();
    }
    std::deque<KillInfo> waitingKills;
};

// The loser has a dying face. The world has none, so players whom it kills see their own.
PlayerFaceData FaceOf(const PlayerData* other, bool hasLost) {
    PlayerFaceData looks = LooksOf(other ? *other : Me());
    if (hasLost) looks.defaultFaceAnimationIndex = ConfigData::GetIndexOfFaceAnimation(AnimationNames::FaceDying);
    return looks;
}

void TakeReward(const KillInfo& kill) {
    if (kill.experience > 0) Me().GiveExperience(kill.experience);
    if (kill.gems <= 0) return;
    Me().AddGems(kill.gems);
    PlayerPresenter::Current().TrackAddGems("pvpKill", kill.gems);
}

void ShowWhenPossible(KillInfo kill) {
    GameplayUI* display = ControllerHelper::gameplayUI;
    if (!display) return;
    Node& place = *display->specialNotification;
    auto* notice = place.GetComponent<BattleKillNotification>();
    if (!notice) {
        notice = place.AddComponent<BattleKillNotification>();
        notice->Setup();
    }
    notice->ShowWhenPossible(std::move(kill));
}

void HandlePvpKillMessage(const BSONObject& message) {
    if (!message.ContainsKey("U") || !message.ContainsKey(NetStrings::DmgDealerID))
        return LogError("Player IDs missing from HandlePvpKillMessage!");
    const std::string victim = Id(message), killer = message[NetStrings::DmgDealerID].stringValue();
    const bool isMyDeath = IsLocal(victim);
    if (!isMyDeath && !IsLocal(killer)) return LogError("HandlePvpKillMessage was sent to a wrong player!");
    if (!message.ContainsKey(isMyDeath ? NetStrings::PvpDeaths : NetStrings::PvpKills))
        return LogError("HandlePvpKillMessage missing {} key", isMyDeath ? "PvpDeaths" : "PvpKills");

    const std::string& other = isMyDeath ? killer : victim;
    const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(other);
    KillInfo kill{.myKill = !isMyDeath,
                  .otherPlayer = other == "World" ? other : NetworkPlayers::GetNameWithId(other, false),
                  .looks = FaceOf(record, !isMyDeath || !record)};
    if (!isMyDeath) {
        kill.experience = Get(message, "XP", 0);
        kill.gems = Get(message, NetStrings::GemAmount, 0);
        TakeReward(kill);
        if (!record) return;  // the victim has already left, so there is no face to show
    }
    ShowWhenPossible(std::move(kill));
}

void HandleReaction(const BSONObject&) {}  // "HOP" has shown it

const MessageTable ENTRY{{"PK", Needs::World, HandlePvpKillMessage}, {"GHOP", Needs::World, HandleReaction}};
}  // namespace
