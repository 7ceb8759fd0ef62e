// How far new players get: from the first start through the tutorial to a world of their own. Every step is reported
// once, in this order, and only for players who started on this device.
#pragma once

enum class ForcedTutorialStep : int;

namespace TutorialAnalytics {
// clang-format off
enum class Step {
    WelcomeScene, TermsAccepted, NewGame, EnterTutorial, CinematicsEnd, PodSelected, FlagSelected, CharacterCreated,
    Fall, Welcome, PlaceBlocks, BreakBlocksByButton, BreakBlocksByTap, PlantSeeds, Fertilize, HarvestTrees,
    CollectCollectables, OpenOptionsMenuForBasicClothes, OpenBasicClothes, TapTheBox1, OpenItemInfo, EquipFirstWearable,
    EquipSecondWearable, EquipThirdWearable, OpenOptionsMenuForMainMenu, EnterMainMenu, Input, GoIntoWorld,
    OpenInventoryForLock,
    // What a name typed in the main menu turned out to be. These may be reported repeatedly.
    InvalidWorld, WorldExists, NewWorld
};
// clang-format on
void Record(Step step);
void Record(ForcedTutorialStep step);  // does nothing if the steps above don't include it
void RecordCompleted();

void CountFirstStart();  // called at every start, before anything else is reported
bool HasNobodyPlayed();  // on this device
void RecordStarted();    // the server has sent a player's record
void RecordSkipped();    // a known player logged in instead
}  // namespace TutorialAnalytics
