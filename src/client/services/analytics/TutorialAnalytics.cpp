#include "client/services/analytics/TutorialAnalytics.h"

#include "base/EnumNames.h"
#include "base/Settings.h"
#include "client/services/analytics/Analytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/Ranges.h"
#include "engine/device/Facts.h"
#include "model/config/Device.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/player/ForcedTutorialStep.h"

using Analytics::Receiver;
using TutorialAnalytics::Step;

namespace {
// The second service has its own numbers for the steps. These values mark the states before and after them.
constexpr int nothingStored = -666, gameStarted = -777, tutorialStarted = -1, tutorialSkipped = 0,
              tutorialFinished = -2;
constexpr int newInstall = 5;  // the settings' value for a player who started on this device

struct Told {
    Step step;
    int metriskStep = 0;  // from 1; 0: not reported there
    int before = 0;       // the stored step that the engine's service requires, which is then increased; 0: any
    const char *event = nullptr, *parameter = nullptr, *value = nullptr;
};
constexpr const char *start = "startGame", *tutorial = "tutorialStep", *input = "tutorialMainMenuInput";
constexpr const char *character = "StepCharacter", *build = "StepBuild", *menu = "StepMainMenu";

constexpr Told steps[] = {
    {Step::WelcomeScene, 0, 1, start, "Step", "init"},
    {Step::TermsAccepted, 0, 2, start, "Step", "termsAccepted"},
    {Step::NewGame, 0, 3, "newUser", "Memory"},
    {Step::EnterTutorial, 1, 4, tutorial, character, "enterTutorial"},
    {Step::CinematicsEnd, 2, 5, tutorial, character, "cinematicsEnd"},
    {Step::PodSelected, 3, 6, tutorial, character, "podSelected"},
    {Step::FlagSelected, 4},
    {Step::CharacterCreated, 5, 7, tutorial, character, "characterCreated"},
    {Step::Fall, 6},
    {Step::Welcome, 7, 8, tutorial, build, "welcome"},
    {Step::PlaceBlocks, 8, 9, tutorial, build, "placeBlocks"},
    {Step::BreakBlocksByButton, 9},
    {Step::BreakBlocksByTap, 10},
    {Step::PlantSeeds, 11},
    {Step::Fertilize, 12, 10, tutorial, build, "fertilize"},
    {Step::HarvestTrees, 13},
    {Step::CollectCollectables, 14},
    {Step::OpenOptionsMenuForBasicClothes, 15, 11, tutorial, build, "openOptionsForShop"},
    {Step::OpenBasicClothes, 16, 12, tutorial, build, "openShopItem"},
    {Step::TapTheBox1, 17, 13, tutorial, build, "shopItemBought"},
    {Step::OpenItemInfo, 18, 14, tutorial, build, "openItemInfo"},
    {Step::EquipFirstWearable, 19},
    {Step::EquipSecondWearable, 20},
    {Step::EquipThirdWearable, 21},
    {Step::OpenOptionsMenuForMainMenu, 22, 15, tutorial, build, "openOptionsForMainMenu"},
    {Step::EnterMainMenu, 23, 16, tutorial, menu, "enterMainMenu"},
    {Step::Input, 0, 17, tutorial, menu, "input"},
    {Step::GoIntoWorld, 0, 18, tutorial, menu, "goIntoWorld"},
    {Step::OpenInventoryForLock, 0, 19, tutorial, "StepNewWorld", "openInventoryForLock"},
    {Step::InvalidWorld, 0, 0, input, "Input", "invalidWorld"},
    {Step::WorldExists, 0, 0, input, "Input", "worldExists"},
    {Step::NewWorld, 0, 0, input, "Input", "newWorld"},
};

bool tracksSecondService = true;

int Stored(const char* key, int otherwise = 0) { return Settings::Device().GetInt(key, otherwise); }
int MetriskStep() { return Stored(ConfigData::metriskTutorialStepSaveKey, nothingStored); }
void Store(const char* key, int value) {
    Settings::Device().SetInt(key, value);
    Settings::Device().Save();
}

void TellSecondService(int before, int step) {
    if (!tracksSecondService || MetriskStep() != before) return;
    Analytics::Send(Receiver::Metrisk, "tutorial", {{"step", step}});
    Store(ConfigData::metriskTutorialStepSaveKey, step);
    if (step == tutorialSkipped || step == tutorialFinished) tracksSecondService = false;
}
}  // namespace

void TutorialAnalytics::Record(Step step) {
    const Told& told = steps[std::size_t(step)];
    if (told.metriskStep > 0)
        TellSecondService(told.metriskStep == 1 ? tutorialStarted : told.metriskStep - 1, told.metriskStep);
    if (!told.event || Stored(ConfigData::newUserSaveKey) != newInstall) return;
    if (told.before > 0 && Stored(ConfigData::tutorialStepSaveKey) != told.before) return;
    const std::string value = told.value ? told.value : MemoryRange(Device::MemoryInMegabytes());
    Analytics::Send(Receiver::Nimbus, told.event, {{told.parameter, value}});
    if (told.before > 0) Store(ConfigData::tutorialStepSaveKey, told.before + 1);
}

void TutorialAnalytics::Record(ForcedTutorialStep step) {
    if (const auto named = Named<Step>(NameOf(step))) Record(*named);
}

void TutorialAnalytics::RecordCompleted() {
    if (MetriskStep() != tutorialFinished) TellSecondService(MetriskStep(), tutorialFinished);
    const int last = RemoteTuningVariables::useFullTutorial ? 20 : 17;
    if (Stored(ConfigData::newUserSaveKey) != newInstall || Stored(ConfigData::tutorialStepSaveKey) != last) return;
    Analytics::Send(Receiver::Nimbus, "tutorialCompleted");
    Store(ConfigData::tutorialStepSaveKey, 21);
}

void TutorialAnalytics::CountFirstStart() {
    const int user = Stored(ConfigData::newUserSaveKey), step = Stored(ConfigData::tutorialStepSaveKey);
    // Players from before the second service was added, and those who have ended the tutorial, aren't reported there.
    const bool isOlder = MetriskStep() == nothingStored && step != 0;
    const bool hasEnded = MetriskStep() == tutorialSkipped || MetriskStep() == tutorialFinished;
    tracksSecondService = user == 0 || (!isOlder && !hasEnded);
    if (MetriskStep() == nothingStored) Store(ConfigData::metriskTutorialStepSaveKey, gameStarted);
    if (user != 0 || step != 0) return;
    NimbusAnalyticsHelper::TrackNewInstall(Device::MemoryInMegabytes());
    Store(ConfigData::newUserSaveKey, newInstall);
    Store(ConfigData::tutorialStepSaveKey, 1);
}

bool TutorialAnalytics::HasNobodyPlayed() { return tracksSecondService && MetriskStep() == gameStarted; }
void TutorialAnalytics::RecordStarted() { TellSecondService(gameStarted, tutorialStarted); }
void TutorialAnalytics::RecordSkipped() { TellSecondService(gameStarted, tutorialSkipped); }
