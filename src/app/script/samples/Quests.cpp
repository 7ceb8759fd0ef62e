// Quests, gifts, the help, and a card of the tutorial.
#include "features/quests/Quests.h"

#include "app/script/ScreenSample.h"
#include "features/help/Help.h"
#include "features/rewards/Rewards.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/text/HelpTopics.h"
#include "model/config/text/TextManager.h"
#include "model/data/QuestGivers.h"

namespace {
void TellQuest(const char* id) {
    DailyQuestNPCUI::SetTargetQuest(DailyQuestGiver::questList.FindQuest(id), RepeatingQuestsType::DailyQuest);
    DailyQuestNPCUI::forceShowInfo = true;
}

// clang-format off
const ScreenSample ENTRY[] = {
    {Screen::DailyQuestNPCUI, [] { TellQuest("bringwood"); }},
    {Screen::DailyQuestNPCUI, [] { DailyQuestNPCUI::specialFirstTimeInfo = true; }, "first"},
    {Screen::DailyQuestNPCUI, [] { TellQuest("harvestgrass"); }, "other"},
    {Screen::QuestGiverUI, [] {
        QuestGiverUI::questGiver = QuestGivers::GetQuestGiver("Butterfly");
        QuestGiverUI::questNPCVisualType = QuestNPCVisualType::Butterfly;
    }},
    {Screen::QuestGiverUI, [] {
        QuestGiverUI::questGiver = QuestGivers::GetQuestGiver("Igor");
        QuestGiverUI::questNPCVisualType = QuestNPCVisualType::Igor;
    }, "other"},
    {Screen::AchievementsUI, [] { AchievementsUI::SetupAchievementsUI(true); }},
    {Screen::AchievementsUI, [] { AchievementsUI::SetupAchievementsUI(false); }, "achievements"},
    {Screen::HelpPopupUI, [] { HelpPopupUI::Show(HelpTopics::All()[1]); }},
    {Screen::HelpPopupUI, [] { HelpPopupUI::Show("Hello", "It isn't much.", ""); }, "short"},
    {Screen::FreePrizeClaimPopupUI, [] {
        FreePrizeClaimPopupUI::Show({.item = InventoryKey(BlockType::Torch), .amount = 10, .topic = Text("WELCOME_PRIZE"),
                                     .description = Text("HERE_IS_YOUR_PRIZE"), .wrapping = MiscSprites::HalfGiftChestActive});
    }},
    {Screen::InstructionPopupUI, [] {
        InstructionPopupUI::Show({.topic = Text("TUTORIAL_COMPLETED"),
                                  .body = Text("TUTORIAL_COMPLETED_DIALOGUE"), .picture = "ui/menu/Worlds"});
    }},
};
// clang-format on
}  // namespace
