// The steps of the intro tutorial: what the bot says, where the hand points, and when each of them ends. Some end here,
// by checking the world; the others where the player's touch is handled, by Tutorial::Advance. Nobody may get stuck:
// steps that can't be done are skipped, and players who close a step's screen are led back to it.
#include "features/tutorial/Steps.h"

#include "base/Settings.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/ui/ScrollView.h"
#include "features/tutorial/Guides.h"
#include "features/tutorial/Pods.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Avatar.h"
#include "model/config/Economy.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/ItemPacks.h"
#include "model/items/Locks.h"
#include "model/requests/SettingsRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using Guides::Gesture;
using Here::Me;
using Step = ForcedTutorialStep;
using Logic = TutorialHelperAnimationsLogic;
using enum ForcedTutorialStep;

namespace {
constexpr Vector2i landing{65, 39}, beforeTheStep{43, 44};  // in the lessons' world
constexpr auto starter = ConfigData::newPlayerInitBlock;

GameplayUI& Display() { return *ControllerHelper::gameplayUI; }
InventoryControl& Bag() { return *Display().GetInventoryControl(); }

// Shortcuts for items and tiles.
Node* SlotOf(BlockType type, std::optional<InventoryItemType> itemType = {}) {
    return Bag().GetTransformWithInventoryKey(itemType ? InventoryKey{type, *itemType} : InventoryKey(type));
}
Node* Fist() { return Bag().beltControl->GetBeltSlot(0); }

// The first of these tiles around the avatar where the starter block still is, or isn't yet.
std::optional<Vector2i> Next(const World& world, Vector2i avatar, bool stands,
                             std::initializer_list<Vector2i> offsets) {
    for (const Vector2i offset : offsets)
        if ((world.GetBlockType(avatar + offset) == starter) == stands) return avatar + offset;
    return std::nullopt;
}
using Tile = std::optional<Vector2i>;
Tile NextToBuild(const World& world, Vector2i p) { return Next(world, p, false, {{1, 0}, {2, 0}, {1, 1}, {2, 1}}); }
Tile NextToBreak(const World& world, Vector2i p) { return Next(world, p, true, {{1, 1}, {2, 1}}); }
Tile Bed(const World&, Vector2i p) { return p + Vector2i{-1, 0}; }
Tile PlaceOfLock(const World&, Vector2i p) { return p + Vector2i{0, 1}; }
bool TakesLock(const World& world, Vector2i p) {
    return !world.lockWorldDataHelper && !world.DoesWorldHaveSmallLocks() &&
           world.GetBlockType(*PlaceOfLock(world, p)) == BlockType::None;
}

bool IsRipe(const World& world, Vector2i p) {
    const SeedData* tree = world.GetSeedDataAt(p + Vector2i{-1, 0});
    return tree && tree->GetLastPossibleCrossbreedTime() < BrindleTime::Get();
}
int Starters(const World& world) { return world.GetBlockCountInWorld(starter); }
int Trees(const World& world) { return world.GetBlockCountInWorld(BlockType::Tree); }

bool IsWallBuilt(const World& world, Vector2i) { return Starters(world) >= 4; }
bool IsLowerRowBroken(const World& world, Vector2i) { return Starters(world) <= 2; }
bool IsWallBroken(const World& world, Vector2i) { return Starters(world) == 0; }
bool IsPlanted(const World& world, Vector2i) { return Trees(world) > 0; }
bool IsHarvested(const World& world, Vector2i) { return Trees(world) == 0; }
bool IsAllCollected(const World& world, Vector2i) { return world.GetCollectablesCount() == 0; }

std::array<Image*, 3> MoveButtons() {
    return {Display().leftMoveButton, Display().rightMoveButton, Display().jumpButton};
}
void LightControls(Logic&) {
    Display().SetLeftMoveAlpha(1);
    Display().SetRightMoveAlpha(1);
    Display().SetJumpAlpha(1);
    for (const Image* control : MoveButtons()) Guides::Light(control->node);
}
void DimControls(Logic&) {
    constexpr float dim = ConfigData::actionButtonsInactiveAlphaInTutorial;
    Display().SetLeftMoveAlpha(dim);
    Display().SetRightMoveAlpha(dim);
    Display().SetJumpAlpha(dim);
    for (const Image* control : MoveButtons()) Guides::PutOut(control->node);
}
// The avatar has to face the two blocks, which are to its right.
void LightAction(Logic&) {
    Player& avatar = *ControllerHelper::worldController->player;
    avatar.CheckIfShouldFlipPlayer(avatar.GetPlayerMapPoint() + Vector2i{1, 0});
    Display().SetActionAlpha(1);
    Guides::Light(Display().actionButton->node);
    Guides::PointAt(Display().actionButton->node);
}
void PutOutAction(Logic&) {
    Display().SetActionAlpha(ConfigData::actionButtonsInactiveAlphaInTutorial);
    Guides::PutOut(Display().actionButton->node);
    Guides::PointAt(Fist());
}
void ShowDrawerButton(Logic&) {
    Display().drawInventoryButton->SetActive(true);
    Guides::PointAt(Display().drawInventoryButton, Gesture::DragUp);  // its arrow changes when the drawer is half open
}
void PointAtWearable(Logic& logic) {
    Guides::PointAt(Bag().FindSlot(logic.equipWearableSlotNumber), Gesture::Tap, 0.2f);
}
void PointAtOptions(Logic& logic) {
    DimControls(logic);
    Guides::PointAt(Display().GetOptionsButtonIconTransform());
}

void StopAvatar() { ControllerHelper::worldController->player->StopPlayer(); }
bool IsTouched() { return std::ranges::count(Input::Touches(), Input::Phase::Began, &Input::Touch::phase) > 0; }

void PointAtBlocks(Logic&) { Guides::PointAt(SlotOf(starter)); }
void PointAtSeed(Logic&) { Guides::PointAt(SlotOf(starter, InventoryItemType::Seed)); }
void PointAtFertilizer(Logic&) {
    Guides::PointAt(SlotOf(ConfigData::newPlayerInitFertilizer, InventoryItemType::Seed));
}
void PointAtFist(Logic&) { Guides::PointAt(Fist()); }
void PointAtLock(Logic&) { Guides::PointAt(SlotOf(ConfigData::newPlayerInitLock)); }
void PointAtJournal(Logic&) { Guides::PointAt(Display().GetJournalButtonIconTransform()); }
void TakeFist(Logic&) { Bag().beltControl->SelectBeltTool(BeltToolSelection::Fist); }
void HoldClothes(Logic& logic) {
    Bag().slotNumberForTutorialShirt = logic.equipWearableSlotNumber;
    Guides::PointAt(Bag().FindSlot(logic.equipWearableSlotNumber), Gesture::Hold, 0.5f);
}

struct Lesson {
    Step step;
    int progress = 0;                                             // marks lit in the bot's strip; 0: it is silent
    std::vector<const char*> texts = {};                          // said one after the other; none: the last text stays
    void (*begin)(Logic& logic) = nullptr;                        // usually points at something
    Tile (*tile)(const World& world, Vector2i avatar) = nullptr;  // what to do there; the hand follows it
    bool (*isDone)(const World& world, Vector2i avatar) = nullptr;
    Screen screen = Screen::None;  // has to be open; otherwise the tutorial goes to `back`
    Step back = END_OF_THE_ENUM;
    const char* piece = nullptr;        // of the screen: the hand points there
    float patience = 2;                 // seconds without the screen
    float longest = 0;                  // seconds, after which the step is skipped; 0: never
    void (*end)() = nullptr;            // when it is done
    void (Logic::*course)() = nullptr;  // each frame, in place of everything above
};

// The hand points at a piece of the screen, if one is named.
Lesson OnScreen(Step step, int progress, std::vector<const char*> texts, Screen screen, Step back,
                const char* piece = nullptr) {
    return {
        .step = step, .progress = progress, .texts = std::move(texts), .screen = screen, .back = back, .piece = piece};
}

// clang-format off
const Lesson lessons[] = {
    {.step = Cinematics, .course = &Logic::WaitForFilm},
    {.step = MoveToPortal, .course = &Logic::LeadToPortal},
    {.step = Fall, .begin = DimControls, .course = &Logic::WaitForLanding},
    {.step = Welcome, .progress = 1,
     .texts = {"TUTORIAL_STEP_WELCOME1", "TUTORIAL_STEP_WELCOME2", "TUTORIAL_STEP_WELCOME3"},
     .course = &Logic::WaitForReader},
    {OpenInventory, 1, {"TUTORIAL_STEP_OPENINVENTORY1", "TUTORIAL_STEP_OPENINVENTORY2"}, ShowDrawerButton},
    {SelectBlock, 2, {"TUTORIAL_STEP_SELECTBLOCK"}, PointAtBlocks},
    {PlaceBlocks, 2, {"TUTORIAL_STEP_PLACEBLOCKS"}, nullptr, NextToBuild, IsWallBuilt},
    {.step = BreakBlocksByButton, .progress = 3, .texts = {"TUTORIAL_STEP_BREAKBLOCKSBUTTON_MOBILE"},
     .begin = LightAction, .isDone = IsLowerRowBroken, .end = StopAvatar},
    {SelectFist1, 3, {"TUTORIAL_STEP_SELECTFIST_FIRST"}, PutOutAction},
    {BreakBlocksByTap, 3, {"TUTORIAL_STEP_BREAKBLOCKSTAP"}, nullptr, NextToBreak, IsWallBroken},
    {SelectSeeds, 4, {"TUTORIAL_STEP_SELECTSEEDS1", "TUTORIAL_STEP_SELECTSEEDS2", "TUTORIAL_STEP_SELECTSEEDS3"},
     PointAtSeed},
    {PlantSeeds, 4, {"TUTORIAL_STEP_PLANTSEEDS"}, nullptr, Bed, IsPlanted},
    {SelectFertilizer, 5, {"TUTORIAL_STEP_SELECTFERTILIZER1", "TUTORIAL_STEP_SELECTFERTILIZER2"},
     PointAtFertilizer},
    {Fertilize, 5, {"TUTORIAL_STEP_FERTILIZE"}, nullptr, Bed, IsRipe},
    {SelectFist2, 6, {"TUTORIAL_STEP_SELECTFIST_SECOND1", "TUTORIAL_STEP_SELECTFIST_SECOND2"}, PointAtFist},
    {HarvestTrees, 6, {"TUTORIAL_STEP_HARVEST"}, nullptr, Bed, IsHarvested},
    // Dropped items may be out of reach.
    {.step = CollectCollectables, .progress = 7, .texts = {"TUTORIAL_STEP_COLLECT1", "TUTORIAL_STEP_COLLECT2"},
     .begin = LightControls, .isDone = IsAllCollected, .longest = 40},

    {OpenOptionsMenuForBasicClothes, 8, {"TUTORIAL_STEP_OPENOPTIONS"}, PointAtOptions},
    OnScreen(OpenShop, 8, {"TUTORIAL_STEP_OPENSHOP"}, Screen::OptionsMenuUI, OpenOptionsMenuForBasicClothes,
             "MidGroup/ShopButton"),
    OnScreen(OpenItemPacks, 8, {"TUTORIAL_STEP_OPENITEMPACKS"}, Screen::MainMenuShop, OpenOptionsMenuForBasicClothes),
    OnScreen(OpenWearables, 8, {"TUTORIAL_STEP_OPENWEARABLES"}, Screen::MainMenuShop, OpenOptionsMenuForBasicClothes),
    OnScreen(OpenBasicClothes, 8, {"TUTORIAL_STEP_OPENBASICCLOTHES"}, Screen::MainMenuShop,
             OpenOptionsMenuForBasicClothes),
    {.step = BuyBasicClothes, .texts = {""}, .screen = Screen::BuyItempackUI, .back = OpenOptionsMenuForBasicClothes,
     .piece = "PositiveButton", .patience = 10},  // purchases take their time
    OnScreen(TapTheBox1, 0, {}, Screen::OpenItemPackUI, TapAndHold, "Boxes/Box 1"),
    OnScreen(TapTheBox2, 0, {}, Screen::OpenItemPackUI, TapAndHold, "Boxes/Box 2"),
    OnScreen(TapTheBox3, 0, {}, Screen::OpenItemPackUI, TapAndHold, "Boxes/Box 3"),
    OnScreen(CloseClothes, 8, {"TUTORIAL_STEP_CLOSECLOTHES"}, Screen::OpenItemPackUI, TapAndHold, "CloseButton"),
    {TapAndHold, 9, {"TUTORIAL_STEP_TAPANDHOLD1_MOBILE"}, HoldClothes},
    OnScreen(OpenItemInfo, 9, {"TUTORIAL_STEP_OPENINFO"}, Screen::ActionPopupUI, TapAndHold, "Button3"),
    OnScreen(CloseItemInfo, 0, {""}, Screen::ItemInfoUI, SelectFirstWearable, "NegativeButton"),
    {SelectFirstWearable, 10, {"TUTORIAL_STEP_SELECTFIRSTWEARABLE1", "TUTORIAL_STEP_SELECTFIRSTWEARABLE2"},
     PointAtWearable},
    {EquipFirstWearable, 10, {"TUTORIAL_STEP_EQUIPFIRST"}, PointAtWearable},
    {EquipSecondWearable, 10, {"TUTORIAL_STEP_EQUIPSECOND"}, PointAtWearable},
    {EquipThirdWearable, 10, {}, PointAtWearable},

    {OpenOptionsMenuForMainMenu, 11, {"TUTORIAL_STEP_OPENOPTIONS_MAINMENU1", "TUTORIAL_STEP_OPENOPTIONS_MAINMENU2",
     "TUTORIAL_STEP_OPENOPTIONS_MAINMENU3"}, PointAtOptions},
    OnScreen(GoToMainMenu, 0, {""}, Screen::OptionsMenuUI, OpenOptionsMenuForMainMenu, "MidGroup/ButtonExitWorld"),

    {.step = WaitNewWorldLoaded, .course = &Logic::EnterNewWorld},
    {OpenInventoryForLock, 13, {"TUTORIAL_STEP_OPENINVENTORYFORWL1", "TUTORIAL_STEP_OPENINVENTORYFORWL2",
     "TUTORIAL_STEP_OPENINVENTORYFORWL3"}, ShowDrawerButton},
    {SelectLock, 13, {"TUTORIAL_STEP_SELECTNOOB"}, PointAtLock},
    {PlaceLock, 13, {"TUTORIAL_STEP_PLACENOOB"}, nullptr, PlaceOfLock},
    {OpenJournal, 14, {"TUTORIAL_STEP_HUT", "TUTORIAL_STEP_OPENJOURNAL"}, PointAtJournal},
    OnScreen(OpenQuestInfo, 0, {""}, Screen::AchievementsUI, OpenJournal, "List/Row 1/Button"),
    OnScreen(ClaimQuestInfo, 0, {""}, Screen::DailyQuestNPCUI, OpenJournal, "PositiveButton"),
    {End, 0, {""}, TakeFist},
};
// clang-format on
const Lesson& LessonOf(Step step) {
    static const Lesson silent{};
    for (const Lesson& lesson : lessons)
        if (lesson.step == step) return lesson;
    return silent;
}

// The inventory slots of all clothes but the first suit.
std::vector<int> NewClothes() {
    constexpr BlockSet given{ConfigData::newPlayerInitClothesMale, ConfigData::newPlayerInitClothesFemale,
                             ConfigData::newPlayerInitHatMale, ConfigData::newPlayerInitHatFemale};
    std::vector<int> slots;
    const std::vector<InventoryKey>& items = Bag().GetInventoryItems();
    for (std::size_t i = 0; i < items.size(); i++)
        if (items[i].itemType == InventoryItemType::WearableItem && !given.Contains(items[i].blockType))
            slots.push_back(int(i));
    return slots;
}

// Players who have learnt to build and harvest don't start with that again after closing the game.
constexpr auto builderKey = "LessonsBuilder";
void KeepBuilder() {
    if (Settings::Device().GetString(builderKey) == Me().playerId) return;
    Settings::Device().SetString(builderKey, Me().playerId);
    Settings::Device().Save();
}
Step FirstLesson() {
    return Settings::Device().GetString(builderKey) == Me().playerId ? OpenOptionsMenuForBasicClothes : Welcome;
}

// Which of the new clothes a step is about, from 0; -1 for none.
int ClothesOf(Step step) {
    if (step < TapAndHold || step > EquipThirdWearable) return -1;
    return std::max(0, int(step) - int(EquipFirstWearable));
}

bool CanBeDone(Step step) {
    if (step >= OpenOptionsMenuForBasicClothes && step <= CloseClothes) {
        const ItemPack* clothes = ItemPacks::FindItemPack("BasicClothes");
        return clothes && (step > BuyBasicClothes || Me().gems >= clothes->priceInGems);
    }
    if (const int piece = ClothesOf(step); piece >= 0) return piece < std::ssize(NewClothes());
    if (step >= OpenJournal && step <= ClaimQuestInfo) return !Me().GetTutorialQuests().empty();
    return true;
}

// Ends the tutorial for players who know enough, though there is no first quest to take.
void Complete() {
    Me().ChangeTutorialState(TutorialState::TutorialCompleted, true);
    Display().ShowButtonsForTutorial(TutorialState::TutorialCompleted);
    Bag().CalculateYLimit();
    InstructionPopupUI::Show({.analyticsKey = "TUTORIAL_COMPLETED",
                              .topic = Text("TUTORIAL_COMPLETED"),
                              .body = Text("TUTORIAL_WORLD_IS_YOURS"),
                              .onClosed = [] { Bag().ShowItems(); }});
}
}  // namespace

// -------------------------------------------------------------------------------------------------- from step to step

void Logic::Awake() {
    instance = this;
    Tutorial::currentStep = Cinematics;
    Tutorial::stepDone.Add(this, [this] { SetForcedStep(Step(int(Tutorial::currentStep) + 1)); });
}
void Logic::OnDestroy() {
    if (instance == this) Tutorial::currentStep = END_OF_THE_ENUM;
}

void Logic::SetForcedStep(Step step) {
    hasBegun = true;
    Guides::HideHand();
    bool isWithoutQuest = false;
    for (; step < End && ControllerHelper::gameplayUI && !CanBeDone(step); step = Step(int(step) + 1))
        isWithoutQuest |= step == OpenJournal;
    Tutorial::currentStep = step;
    SetUpStep();
    if (isWithoutQuest) Complete();
}

void Logic::SetUpStep() {
    timeCounter = 0;
    lastTile.reset();
    pointsIntoScreen = false;
    TutorialAnalytics::Record(Tutorial::currentStep);
    if (Tutorial::currentStep == OpenOptionsMenuForBasicClothes) KeepBuilder();
    if (Tutorial::currentStep > End || !ControllerHelper::gameplayUI) return;
    const Lesson& lesson = LessonOf(Tutorial::currentStep);
    if (const int piece = ClothesOf(Tutorial::currentStep); piece >= 0) {
        const std::vector<int> clothes = NewClothes();
        equipWearableSlotNumber = piece < std::ssize(clothes) ? clothes[std::size_t(piece)] : -1;
    }
    Say(lesson.texts, lesson.progress);
    if (lesson.begin) lesson.begin(*this);
    if (ControllerHelper::freeSpaceController)
        ControllerHelper::freeSpaceController->ActivateForcedTutorialStep(Tutorial::currentStep);
}

void Logic::Say(const std::vector<const char*>& texts, int progress) {
    if (texts.empty()) return;
    if (!tutorialBotInfoUI) tutorialBotInfoUI = TutorialBotInfoUI::Init();
    if (!tutorialBotInfoUI) return;
    std::string speech;
    for (const char* text : texts) {
        constexpr const char* pause = "|||||||||| ";
        if (*text) speech += (speech.empty() ? "" : pause) + Text(text);
    }
    speech.empty() ? tutorialBotInfoUI->Deactivate() : tutorialBotInfoUI->Activate(speech, progress, true);
}

bool Logic::TakesItem(InventoryKey key, int slot, bool isSelected) {
    using enum InventoryItemType;
    const std::pair<Step, InventoryKey> asked[] = {{SelectBlock, InventoryKey(starter)},
                                                   {SelectSeeds, {starter, Seed}},
                                                   {SelectFertilizer, {ConfigData::newPlayerInitFertilizer, Seed}},
                                                   {SelectLock, InventoryKey(ConfigData::newPlayerInitLock)}};
    const Step step = Tutorial::currentStep;
    const bool isAsked = std::ranges::count(asked, std::pair{step, key}) > 0;
    const bool isWorn = step >= SelectFirstWearable && step <= EquipThirdWearable && slot == equipWearableSlotNumber;
    // Clothes are chosen by one tap, and put on by the next.
    if (isAsked || (isWorn && (isSelected || step == SelectFirstWearable))) Tutorial::Advance(step);
    return isAsked || isWorn;
}

// -------------------------------------------------------------------------------------------------------- every frame

// Also called if a new window size has recreated the HUD.
void Logic::BeginPhase() {
    display = Display().node;
    const TutorialState state = Me().tutorialState;
    if (state == TutorialState::TutorialCompleted) return;
    if (state >= TutorialState::TutorialPhase3) Display().ShowButtonsForTutorial(state);
    if (state == TutorialState::TutorialPhase2) ShowWayToPortal();
    if (hasBegun) return SetUpStep();
    switch (state) {
        case TutorialState::TutorialPhase2: return SetForcedStep(MoveToPortal);
        case TutorialState::TutorialPhase3: return SetForcedStep(Fall);
        case TutorialState::TutorialPhase4: return SetForcedStep(WaitNewWorldLoaded);
        default: TutorialAnalytics::Record(TutorialAnalytics::Step::EnterTutorial); SetForcedStep(Cinematics);
    }
}

void Logic::DoTutorialBotArrows() {
    if (!Tutorial::IsIn(TutorialState::TutorialPhase1) || Pods::IsFilmRunning() || hasPodsToChoose) return;
    hasPodsToChoose = true;
    Pods::ShowArrows(node, [this] { Say({""}, 0); });
    Say({"TUTORIAL_STEP_CHOOSEPOD"}, 0);
}

void Logic::ShowWayToPortal() {
    Display().ShowButtonsForTutorial(TutorialState::TutorialPhase2);
    Display().SetLeftMoveAlpha(1);
    Display().SetRightMoveAlpha(1);
    Display().SetJumpAlpha(1);
    Guides::Light(Display().rightMoveButton->node);
}

void Logic::Update() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->player || !ControllerHelper::gameplayUI ||
        !ControllerHelper::rootUI || !StaticPlayer::playerData || Tutorial::IsCompleted())
        return;
    if (display.Get() != Display().node) BeginPhase();
    KeepAvatarHidden();
    timeCounter += Clock::deltaTime;
    const Lesson& lesson = LessonOf(Tutorial::currentStep);
    if (lesson.course) return (this->*lesson.course)();
    if (IsTouched() && tutorialBotInfoUI) tutorialBotInfoUI->FullRevealText();
    FollowLesson(*controller->world, controller->player->GetPlayerMapPoint());
}

void Logic::WaitForFilm() {
    if (!Pods::IsFilmRunning()) SetForcedStep(MoveToPortal);
}
void Logic::LeadToPortal() {
    const Vector2i avatar = ControllerHelper::worldController->player->GetPlayerMapPoint();
    if (Tutorial::IsIn(TutorialState::TutorialPhase2)) {
        if (avatar == beforeTheStep) Guides::Light(Display().jumpButton->node);
        if (avatar.x > beforeTheStep.x) Guides::PutOut(Display().jumpButton->node);
        if (const WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) Pods::LightPortal(bubbles->node, avatar);
    } else if (timeCounter > 6) {
        DoTutorialBotArrows();  // normally called when the veil ends, which may have been missed
    }
}
void Logic::WaitForLanding() {
    Guides::LightBubble(nullptr);
    if (ControllerHelper::worldController->player->GetPlayerMapPoint() != landing) timeCounter = 0;
    if (timeCounter > 1) SetForcedStep(FirstLesson());
}
// A touch shows the rest of the text, and the next one goes on.
void Logic::WaitForReader() {
    if (tutorialBotInfoUI && tutorialBotInfoUI->IsTypeWriterOn()) {
        timeCounter = 0;
        if (IsTouched()) tutorialBotInfoUI->FullRevealText();
    } else if (timeCounter > 3 || IsTouched()) {
        Tutorial::Advance(Welcome);
    }
}

void Logic::FollowLesson(const World& world, Vector2i avatar) {
    const Lesson& lesson = LessonOf(Tutorial::currentStep);
    if (lesson.isDone && lesson.isDone(world, avatar)) {
        if (lesson.end) lesson.end();
        return Tutorial::Advance(Tutorial::currentStep);
    }
    // A visitor may lock the world first, or build where the lock should be.
    const bool isAboutLock = Tutorial::currentStep >= OpenInventoryForLock && Tutorial::currentStep <= PlaceLock;
    if (isAboutLock && Me().IsItemAvailable(InventoryKey(ConfigData::newPlayerInitLock)) && !TakesLock(world, avatar))
        return SetForcedStep(WaitNewWorldLoaded);
    if (const Tile tile = lesson.tile ? lesson.tile(world, avatar) : std::nullopt; tile != lastTile) {
        lastTile = tile;
        tile ? Guides::PointAt(*tile) : Guides::HideHand();
    }
    if (lesson.longest > 0 && timeCounter > lesson.longest) return Tutorial::Advance(Tutorial::currentStep);
    KeepBagOpen();
    PointIntoScreen();
    LeadBack();
    GiveUpClothes();
}

// Players don't have to find the clothes: after a while the tutorial goes on without them.
void Logic::GiveUpClothes() {
    constexpr float longestTry = 90;
    if (Tutorial::currentStep < OpenOptionsMenuForBasicClothes || Tutorial::currentStep > EquipThirdWearable ||
        timeCounter < longestTry)
        return;
    for (const Screen open : {Screen::OpenItemPackUI, Screen::BuyItempackUI, Screen::MainMenuShop, Screen::ItemInfoUI,
                              Screen::ActionPopupUI, Screen::OptionsMenuUI})
        if (ControllerHelper::rootUI->DoesOrderOfMenusContain(open)) ControllerHelper::rootUI->Close(open);
    SetForcedStep(OpenOptionsMenuForMainMenu);
}

// Also keeps its first row in view, where an item has to be chosen. A new window size closes the inventory.
void Logic::KeepBagOpen() {
    const bool isNeeded = (Tutorial::currentStep >= SelectBlock && Tutorial::currentStep <= CollectCollectables) ||
                          (Tutorial::currentStep >= TapAndHold && Tutorial::currentStep <= EquipThirdWearable) ||
                          Tutorial::currentStep == SelectLock || Tutorial::currentStep == PlaceLock;
    const bool isInView = RootUI::IsWorldOnTop() && Display().tweenState == MenuTweenState::Visible;
    if (!isNeeded || !isInView) return;
    BaseMenuUI::FindComponent<ScrollView>(Bag().node, "FullInventory/Scroll View")->ShowTop();
    if (Bag().GetDrawerParent()->GetLocalPos().y > Bag().GetMaxInventoryY() - 2) return;
    Display().drawInventoryButton->SetActive(true);
    Bag().DrawerButtonClicked();  // it goes where the tutorial wants it
}

// As soon as the screen is fully open.
void Logic::PointIntoScreen() {
    const Lesson& lesson = LessonOf(Tutorial::currentStep);
    const BaseMenuUI* screen = lesson.piece ? ControllerHelper::rootUI->GetMenufromCache(lesson.screen) : nullptr;
    if (!screen || screen->tweenState != MenuTweenState::Visible || std::exchange(pointsIntoScreen, true)) return;
    Guides::PointAt(Layouts::Find(screen->node, lesson.piece));
}

// Until the avatar steps out of its pod, it is behind the wall.
void Logic::KeepAvatarHidden() {
    Player& avatar = *ControllerHelper::worldController->player;
    const bool isBorn = Me().tutorialState >= TutorialState::TutorialPhase2;
    if (!isBorn && avatar.GetCurrentPlayerSortingLayerType() != BlockSortingLayerType::Default)
        avatar.SetPlayerSortingOrderName(BlockSortingLayerType::Default);
}

void Logic::LeadBack() {
    const Lesson& lesson = LessonOf(Tutorial::currentStep);
    const RootUI& root = *ControllerHelper::rootUI;
    if (lesson.screen == Screen::None || root.DoesOrderOfMenusContain(lesson.screen)) {
        timeWithoutScreen = 0;
    } else if ((timeWithoutScreen += Clock::deltaTime) > lesson.patience && RootUI::IsWorldOnTop()) {
        timeWithoutScreen = 0;
        SetForcedStep(lesson.back);
    }
}

// The player's first own world. If no lock can be placed there, the player chooses another one.
void Logic::EnterNewWorld() {
    if (!RootUI::IsWorldOnTop() || LoadingScreenController::IsLoading()) return;
    const World& world = *ControllerHelper::worldController->world;
    const bool isHub = world.worldType == WorldType::VantoraStation;
    const auto& lock = world.lockWorldDataHelper;
    if (lock && lock->playerWhoOwnsLockId == Me().playerId) {  // placed before the game was closed
        OutgoingMessages::SendTutorialStateMessage(TutorialState::TutorialCompleted);
        return SetForcedStep(OpenJournal);
    }
    // The short tutorial ends in the hub. If the lock was placed elsewhere, the server isn't waiting for anything else.
    const bool isShort = !RemoteTuningVariables::useFullTutorial && isHub;
    if (isShort) TutorialAnalytics::RecordCompleted();
    if (isShort || !Me().IsItemAvailable(InventoryKey(ConfigData::newPlayerInitLock))) {
        OutgoingMessages::SendTutorialStateMessage(TutorialState::TutorialCompleted);
        Tutorial::currentStep = End;
        return Complete();
    }
    const Vector2i avatar = ControllerHelper::worldController->player->GetPlayerMapPoint();
    if (RemoteTuningVariables::useFullTutorial && !isHub && TakesLock(world, avatar))
        return SetForcedStep(OpenInventoryForLock);
    Tutorial::currentStep = END_OF_THE_ENUM;
    LoadingScreenController::ShowLoading();
    SceneLoader::GoFromWorldToMainMenu();
}

// ---------------------------------------------------------------------------------------------------------- for others

void Tutorial::Begin() {
    if (!Logic::GetInstance()) Node::Create("TutorialHelperAnimations")->AddComponent<Logic>();
}
void Tutorial::GoTo(Step step) {
    if (Logic* logic = Logic::GetInstance()) logic->SetForcedStep(step);
}
void Tutorial::DoTutorialBotArrows() {
    if (Logic* logic = Logic::GetInstance()) logic->DoTutorialBotArrows();
}
bool Tutorial::TakesItem(InventoryKey key, int slot, bool isSelected) {
    Logic* logic = Logic::GetInstance();
    return logic && logic->TakesItem(key, slot, isSelected);
}
