#include "client/view/SignWorldMessages.h"

#include <array>
#include <cmath>

#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/TextBubble.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/characters/Characters.h"
#include "model/config/Times.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/SignTexts.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/items/Machines.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Trophies.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
using enum BlockType;

constexpr BlockSet signs{
    Sign,      LEDSign,           NoteBoard,  Whiteboard,       TombStone,       Gravestone,      BookPodium,
    Headstone, CelticCross,       GraveSlant, GingerbreadSign,  NetherSign,      TombStoneMarble, HeartSign,
    AlienSign, MessagingComputer, LoreSign,   WoodenSignPlanks, RoadMarkerStone, ForSaleSign,     SignLocalized};
constexpr BlockSet talkers{HelloBot,         AmateurRadio, OuijaBoard, BlockType::VendorNPC, BlockType::InfoNPC,
                           AnniversaryRadio, GreenParrot,  LoreBot,    HelloBotSkeleton,     LoreBotLeft};

const World& TheWorld() { return *ControllerHelper::worldController->world; }

// --- Texts derived from an item's record; empty if that is of another kind

template <class Record, std::string (*text)(const Record&)>
std::string TextOf(const WorldItem& item, Vector2i) {
    const Record* record = As<Record>(item);
    return record ? text(*record) : std::string();
}
template <std::string (*text)()>
std::string Always(const WorldItem&, Vector2i) {
    return text();
}
template <std::string (World::*text)() const>
std::string Rules(const WorldItem&, Vector2i) {
    return (TheWorld().*text)();
}

std::string StorageText(const IStorage& storage) {
    return storage.GetIsSomethingIn() ? TextManager::GetStorageSignText(storage) : "";
}
std::string DiplomaText(const DiplomaData& diploma) { return TextManager::GetDiplomaText(&diploma); }
std::string SwitchableText(const ISignSwitchableText& sign) { return CleanToShow(TextUse::Sign, sign.GetText()); }
std::string DisplayText(const IDisplay& display) {
    IDisplay shown = display;
    shown.text = CleanToShow(TextUse::Sign, display.text);
    return TextManager::GetDisplayBlockText(shown);
}

std::string DeathCount(const WorldItem&, Vector2i) {
    if (!TheWorld().IsDeathCounterActive()) return "";
    return Text("MAX_DEATH_COUNT") + ":\n" +
           std::to_string(TheWorld().GetPlayerMaxDeathsCount(StaticPlayer::playerData));
}

// Somebody may have beaten the catch: the server is asked every few minutes, and its answer updates the text.
std::string TrophyFish(const WorldItem& item, Vector2i mapPoint) {
    auto* trophy = As<ITrophyFish>(item);
    if (!trophy) return "";
    const std::int64_t now = BrindleTime::Get().ticks;
    if (now - trophy->lastUpdateTimeTicks <
        ConfigData::fishingTrophyUpdateFrequencyInSeconds * TimeSpan::ticksPerSecond)
        return TextManager::GetTrophyFishSignText(*trophy);
    OutgoingMessages::SendUpdateTrophyMessage(mapPoint);
    trophy->lastUpdateTimeTicks = now;
    return Text("UPDATING") + "...";
}

struct SpecialSign {
    BlockSet types;
    std::string (*text)(const WorldItem& item, Vector2i mapPoint);
};
const SpecialSign* FindSpecialSign(BlockType type) {
    using namespace TextManager;
    static constexpr SpecialSign kinds[] = {
        {{SmallChest, Safe, MirrorWardrobe, Wardrobe, GiantClam, StorageForUntradeables, BloodyChest,
          SmallChestBlackGold, AlienChest, ColaFridge, TinyChest},
         TextOf<IStorage, StorageText>},
        {{Diploma}, TextOf<DiplomaData, DiplomaText>},
        {{DeathCounter, NetherDeathCounter}, DeathCount},
        {{RuleBot}, Rules<&World::GetRulesStringForSign>},
        {{RuleBotWeapon}, Rules<&World::GetRuleWeaponsStringForSign>},
        {{RuleBotPotion}, Rules<&World::GetRulePotionsStringForSign>},
        {{RuleBotMount}, Rules<&World::GetRuleMountsStringForSign>},
        {{WotwTrophy}, TextOf<ITrophy, GetWotwSignText>},
        {{RecyclerBasic}, TextOf<IRecycler, GetRecyclerSignText>},
        {{DisplayBlock, AnniversaryDisplayBlock}, TextOf<IDisplay, DisplayText>},
        {{TrophyFishHerring, TrophyFishKingfish, TrophyFishButterflyfish, TrophyFishGoldfish, TrophyFishCarp,
          TrophyFishHalibut, TrophyFishSeaAngler, TrophyFishTuna, TrophyFishAcidPuffer, TrophyFishDumbFish,
          TrophyFishPiranha, TrophyFishCrab},
         TrophyFish},
        {{TrophyFishingTournamentFirst, TrophyFishingTournamentSecond, TrophyFishingTournamentThird,
          TrophyFishingTournamentFirstBaby, TrophyFishingTournamentSecondBaby, TrophyFishingTournamentThirdBaby,
          TrophyFishingTournamentFirstFisherman, TrophyFishingTournamentSecondFisherman,
          TrophyFishingTournamentThirdFisherman, CardSeasonsTrophyFirst, CardSeasonsTrophySecond,
          CardSeasonsTrophyThird},
         TextOf<AwardTrophyData, GetAwardTrophySignText>},
        {{PeoplesChoiceAward}, Always<GetPeoplesChoiceAwardText>},
        {{PocketGamerAward}, Always<GetPocketGamerAwardText>},
        {{YoutubeAward}, Always<GetYoutubeAwardText>},
        {{ScreenshotForbidden}, Always<GetScreenshotForbiddenText>},
        {{SignSwitchableTextWooden}, TextOf<ISignSwitchableText, SwitchableText>},
    };
    for (const SpecialSign& kind : kinds)
        if (kind.types.Contains(type)) return &kind;
    return nullptr;
}

// --- Bubbles

struct SignMessage {
    std::unique_ptr<TextBubble> bubble;
    Vector2i mapPoint;
    BlockType speaker = None;
    std::string text;
    int timers = 0;  // timed messages that keep it visible

    void Show() {
        bubble->SetLook(UISpriteStorage::GetSignBubble(ConfigData::GetBlockSignBubbleVisualLookType(speaker)));
        bubble->ShowText(text);
        FollowCamera();
    }
    void Hide() {
        if (bubble->IsShown() && timers < 1) bubble->Hide();
    }
    void FollowCamera() const {
        bubble->SetLocalPos(
            FloatingUIElementUtility::GetFloatingUILocalPos(WorldController::ConvertMapPointToWorldPoint(mapPoint)));
    }
};
Ref<Node> parent;
std::array<SignMessage, 9> messages;
std::size_t next = 0;
Vector2i playerMapPoint;

std::string TextAt(Vector2i mapPoint, BlockType type) {
    const WorldItem item = TheWorld().GetWorldItemData(mapPoint);
    if (SignWorldMessages::BlockTypeIsSpecialSign(type))
        return SignWorldMessages::GetSignTextBasedOnSpecialType(type, mapPoint);
    const auto* sign = As<ISign>(item);
    if (!sign) return "";
    return CleanToShow(TextUse::Sign, type == SignLocalized ? Text(sign->text) : sign->text);
}

// Returns the bubble that shows the tile's text, if there is any. Hides the others, except for one where the avatar is.
SignMessage* Query(Vector2i mapPoint, const std::string& message, bool isTimed, bool hasChanged) {
    if (!SignWorldMessages::GetSignMessageParent()) return nullptr;
    const BlockType type = TheWorld().GetBlockType(mapPoint);
    const bool hasText =
        SignWorldMessages::BlockTypeIsSign(type, isTimed) || SignWorldMessages::BlockTypeIsSpecialSign(type);
    SignMessage* shown = nullptr;
    for (SignMessage& each : messages) {
        if (!each.bubble->IsShown()) continue;
        if (hasText && each.mapPoint == mapPoint)
            shown = &each;
        else if (!hasText || each.mapPoint != playerMapPoint)
            each.Hide();
    }
    if (!hasText || (shown && !isTimed && !hasChanged)) return shown;

    std::string text = isTimed ? message : TextAt(mapPoint, type);
    while (text.ends_with('\n')) text.pop_back();
    if (text.empty()) {
        if (shown) shown->Hide();
        return nullptr;
    }
    if (!shown) {
        shown = &messages[next++ % messages.size()];
        shown->timers = 0;
        shown->mapPoint = mapPoint;
        shown->speaker = type;
    }
    shown->timers += isTimed;
    shown->text = text;
    shown->Show();
    return shown;
}

const WorldScreensListener ENTRY{[] { SignWorldMessages::GetSignMessageParent(); }, SignWorldMessages::Clear, 20};
}  // namespace

Node* SignWorldMessages::GetSignMessageParent() {
    if (parent || !RootUI::GetParentForMenus()) return parent;
    parent = CreatePiece("SignWorldMessagesParent", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    parent->SetLocalScale({scale, scale});
    for (SignMessage& each : messages) {
        each.bubble = std::make_unique<TextBubble>(Layouts::Load("TextBubble", parent)->rectangle, 0.1f);
        if (each.timers > 0) each.Show();  // the window has been resized
    }
    return parent;
}

void SignWorldMessages::Clear() {
    messages = {};
    if (parent) Destroy(parent);
    parent = {};
}

bool SignWorldMessages::BlockTypeIsSign(BlockType type, bool timedTrigger) {
    return signs.Contains(type) || (timedTrigger && talkers.Contains(type));
}
bool SignWorldMessages::BlockTypeIsSpecialSign(BlockType type) {
    return ConfigData::IsBlockButterfly(type) || FindSpecialSign(type);
}
std::string SignWorldMessages::GetSignTextBasedOnSpecialType(BlockType type, Vector2i mapPoint) {
    if (ConfigData::IsBlockButterfly(type)) return TextManager::GetButterflySignText(type);
    const SpecialSign* kind = FindSpecialSign(type);
    return kind ? kind->text(TheWorld().GetWorldItemData(mapPoint), mapPoint) : "";
}

void SignWorldMessages::QueryForSignsAtPlayerMapPoint(Vector2i mapPoint) {
    playerMapPoint = mapPoint;
    Query(mapPoint, "", false, false);
}
void SignWorldMessages::QueryForUpdatedSignsAtPlayerMapPoint(Vector2i mapPoint) {
    playerMapPoint = mapPoint;
    Query(mapPoint, "", false, true);
}

float SignWorldMessages::SecondsToRead(const std::string& text) { return std::pow(float(Utf16Length(text)), 0.45f); }

Routine SignWorldMessages::ShowMessageForFixedTime(Vector2i mapPoint, float showForSeconds, std::string message) {
    SignMessage* shown = Query(mapPoint, message, true, false);
    if (!shown) co_return;
    co_await Wait::Seconds(showForSeconds);
    // By now the bubble may be used for another tile.
    if (shown->mapPoint == mapPoint && shown->timers > 0 && --shown->timers == 0) shown->Hide();
    Characters::NPCMessageHidden(mapPoint);
}

void SignWorldMessages::UpdateMessagePositions() {
    if (!parent) return;
    for (SignMessage& each : messages) {
        if (each.timers > 0 && TheWorld().GetBlockType(each.mapPoint) != each.speaker) {  // it has been broken
            each.timers = 0;
            each.Hide();
        }
        if (each.bubble->tweenState != BubbleTweenState::Hidden) each.FollowCamera();
    }
}
