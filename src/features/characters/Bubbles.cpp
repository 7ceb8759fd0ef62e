// The bubbles above characters, which players tap to talk, trade or get quests.
#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/hud/GameplayUI.h"
#include "features/characters/Characters.h"
#include "features/characters/OverHead.h"
#include "features/quests/Quests.h"
#include "features/vendors/Vendors.h"
#include "model/config/Device.h"
#include "model/data/DailyQuest.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
#include "model/items/NPCs.h"

using namespace BlockUse;

namespace {
// There is room for one thing above a character's head: the sign for news, its words, or the bubble. In the tutorial
// the bubble takes precedence.
bool HasNoNewSign(Vector2i mapPoint) { return !Characters::HasNewSign(mapPoint) || !Me().HasCompletedIntroTutorial(); }
bool HasRoomOverHead(Vector2i mapPoint) {
    return (!Characters::IsTalking(mapPoint) && !Characters::HasNewSign(mapPoint)) || !Me().HasCompletedIntroTutorial();
}

bool Always(Vector2i) { return true; }

bool WasVisited(const char* key) { return Settings::Device().GetInt(key) == 1; }
void NoteVisit(const char* key) {
    Settings::Device().SetInt(key, 1);
    Settings::Device().Save();
}

// --- Vendors

bool Trade(Vector2i mapPoint) {
    const auto vendor = ItemAt<IVendorNPC>(mapPoint);
    if (!vendor) return true;
    VendorUI::SetVendorUIValues(mapPoint, vendor, BlockAt(mapPoint));
    Open(Screen::VendorUI);
    return true;
}
const BlockButton vendors{
    {BlockType::VendorNPC},
    {.picture = "Vendor", .isShown = HasRoomOverHead, .tap = Trade, .screen = Screen::VendorUI, .hears = Always}};

// --- Informants; some of them keep a shop

const char* PictureOfInformant(Vector2i mapPoint) {
    using enum InfoNPCVisualType;
    constexpr InfoNPCVisualType sellers[] = {
        FishingGearSeller,           FishMonger,        MiningGearSeller, MiningGemStone,
        MiningPickaxeUpgradeStation, JetRaceMountSeller};
    const auto informant = ItemAt<IInfoNPC>(mapPoint);
    const bool sells = informant && std::count(std::begin(sellers), std::end(sellers),
                                               InfoNPCVisualType(informant->infoNPCVisualLookType)) > 0;
    return sells ? "Vendor" : "Info";
}
Screen ScreenOfInformant(Vector2i mapPoint) {
    const auto informant = ItemAt<IInfoNPC>(mapPoint);
    switch (informant ? InfoType(informant->infoType) : InfoType::END_OF_THE_ENUM) {
        case InfoType::Help: return Screen::HelpBotUI;
        case InfoType::FishingGearSeller: return Screen::ItemFishingGearUI;
        case InfoType::FishMonger: return Screen::FishingRecyclerUI;
        case InfoType::MiningGearSeller: return Screen::ItemMiningGearUI;
        case InfoType::JetRaceMountSeller: return Screen::ItemFlyingMountUI;
        case InfoType::MiningGemStone: return Screen::MiningGemstoneRecyclerUI;
        case InfoType::MiningPickaxeUpgradeStation: return Screen::MiningPickaxeUpgradeStationUI;
        default: break;
    }
    if (!informant || !InfoGivers::GetInfoGiver(InfoType(informant->infoType))) return Screen::None;
    const bool takesFee =
        InfoType(informant->infoType) == InfoType::JetRace && Me().currentWorldType == WorldType::Hangar;
    return takesFee ? Screen::EntryFeeNPCUI : Screen::InfoGiverUI;
}
void PrepareInformant(Vector2i mapPoint) {
    const auto informant = ItemAt<IInfoNPC>(mapPoint);
    const Screen screen = ScreenOfInformant(mapPoint);
    if (screen == Screen::EntryFeeNPCUI) EntryFeeNPCUI::SetEntryFeeUIValues(informant);
    if (screen == Screen::InfoGiverUI) InfoGiverUI::SetItemInfoNPCUIValues(*informant);
}
const BlockButton informants{{BlockType::InfoNPC},
                             {.pictureOf = PictureOfInformant,
                              .isShown = HasRoomOverHead,
                              .screenOf = ScreenOfInformant,
                              .prepare = PrepareInformant,
                              .hears = Always}};

// --- Quests

bool AskForQuest(Vector2i mapPoint) {
    const auto giver = ItemAt<IQuestNPC>(mapPoint);
    if (!giver) return true;
    QuestGiverUI::questGiver = QuestGivers::GetQuestGiver(giver->questLineType);
    if (giver->questLineType.empty()) {
        LogInfo("The Quest Giver is Empty ");
    } else if (!QuestGiverUI::questGiver) {
        LogInfo("There is no such Questline available as {}", giver->questLineType);
    } else {
        QuestGiverUI::currentMapPoint = mapPoint;
        QuestGiverUI::questNPCVisualType = QuestNPCVisualType(giver->questNPCVisualLookType);
        Open(Screen::QuestGiverUI);
    }
    return true;
}
const BlockButton questGivers{
    {BlockType::QuestNPC}, {.picture = "Quest", .tap = AskForQuest, .screen = Screen::QuestGiverUI, .hears = Always}};

// At the first visit the robot explains itself.
Screen ScreenOfDailyQuests(Vector2i) {
    return WasVisited(ConfigData::visitedDailyQuestBotKey) ? Screen::DailyGuestGiverUI : Screen::DailyQuestNPCUI;
}
void PrepareDailyQuests(Vector2i) {
    if (WasVisited(ConfigData::visitedDailyQuestBotKey)) return DailyGuestGiverUI::SetupForDailyQuests();
    DailyQuestNPCUI::specialFirstTimeInfo = true;
    DailyQuestNPCUI::blackVeilLayer = 0;
    DailyQuestNPCUI::questType = RepeatingQuestsType::DailyQuest;
    NoteVisit(ConfigData::visitedDailyQuestBotKey);
}
const BlockButton dailyQuests{{BlockType::DailyQuestNPC},
                              {.picture = "Quest",
                               .isShown = HasNoNewSign,
                               .screenOf = ScreenOfDailyQuests,
                               .prepare = PrepareDailyQuests,
                               .hears = Always}};

bool AskForTutorialQuest(Vector2i) {
    const auto& quests = Me().tutorialQuests;
    const auto open = std::find_if(quests.begin(), quests.end(), [](const std::shared_ptr<DailyQuest>& quest) {
        const DailyQuestStep* step = quest->Step();
        return step && step->extraArgs == ExtraArgsType::Daily_Quest && !quest->IsQuestCompleted();
    });
    if (Me().isTutorialQuestsCompleted || open == quests.end()) return true;
    DailyQuestNPCUI::SetTargetQuest(*open, RepeatingQuestsType::DailyQuest);
    DailyQuestNPCUI::blackVeilLayer = 0;
    Open(Screen::DailyQuestNPCUI);
    return true;
}
const BlockButton tutorialQuests{{BlockType::TutorialQuestNPC},
                                 {.picture = "Quest",
                                  .isShown = HasNoNewSign,
                                  .tap = AskForTutorialQuest,
                                  .screen = Screen::DailyQuestNPCUI,
                                  .hears = Always}};

bool AskForClanQuest(Vector2i) {
    if (!IsInOwnClansWorld()) return true;
    if (!WasVisited(ConfigData::clanQuestBotExistsKey)) {
        NoteVisit(ConfigData::clanQuestBotExistsKey);
        if (GameplayUI* hud = ControllerHelper::gameplayUI)
            hud->ShowQuestNotification(Me().IsQuestNotificationNeeded());
    }
    DailyGuestGiverUI::SetupForClanQuestsPersonal();
    Open(Screen::DailyGuestGiverUI);
    return true;
}
const BlockButton clanQuests{{BlockType::ClanQuestBot},
                             {.picture = "Quest",
                              .isShown = IsInOwnClansWorld,
                              .tap = AskForClanQuest,
                              .screen = Screen::DailyGuestGiverUI,
                              .hears = IsInOwnClansWorld}};
}  // namespace
