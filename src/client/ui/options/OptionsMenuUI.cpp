#include "client/ui/options/OptionsMenuUI.h"

#include "base/Turn.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "features/cards/Cards.h"
#include "features/moderation/Moderation.h"
#include "features/recipes/Recipes.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/Process.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardSeasonData.h"
#include "model/data/ItemPacks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
const ScreenMaker<OptionsMenuUI> ENTRY{Screen::OptionsMenuUI};

constexpr float smallScreenScale = 1.2f, smallScreenScaleTopAndBottom = 1.35f;
constexpr float gemAdButtonAnimationScale = 1.15f, gemAdButtonAnimationDurationInSeconds = 0.25f,
                gemAdButtonAnimationIntervalInSeconds = 1.5f;

// The buttons that lead to other screens.
struct Way {
    const char *path, *text;
    Screen screen;
};
constexpr const char *adButton = "MidGroup/AdButton", *adminButton = "MidGroup/AdminToolsButton",
                     *reportButton = "BottomGroup/ScaleGroup/ReportWorld";
constexpr Way ways[] = {
    {"MidGroup/ShopButton", "SHOP", Screen::MainMenuShop},
    {"MidGroup/ButtonPlayerInfo", "POPUP_PLAYER_INFO", Screen::PlayerInfoUI},
    {"MidGroup/RecipeBookButton", "RECIPES", Screen::RecipeBookUI},
    {"MidGroup/CardCollectionButton", "CARDS", Screen::CardCollectionUI},
    {"MidGroup/ButtonSettings", "SETTINGS", Screen::SettingsUI},
    {"MidGroup/ButtonRespawn", "RESPAWN", Screen::RespawnPopupUI},
    {adButton, "FREE_GEMS", Screen::AdOfferPopupUI},
    {adminButton, "ADMIN_TOOLS", Screen::AdminToolsUI},
    {reportButton, "REPORT_WORLD", Screen::ReportPopupUI},
};

// Leaving these loses what was won there.
struct Run {
    WorldType type;
    const char* question;
};
constexpr Run runs[] = {
    {WorldType::NetherWorld, "PROGRESS_LOST_EXIT_PROMPT_NETHER"},
    {WorldType::DeepNether, "PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"},
    {WorldType::SecretBaseLaboratory, "PROGRESS_LOST_EXIT_PROMPT"},
    {WorldType::GeneratedMine, "PROGRESS_LOST_EXIT_PROMPT"},
    {WorldType::JetRace, "PROGRESS_LOST_EXIT_PROMPT"},
};
const char* QuestionBeforeLeaving(WorldType type) {
    for (const Run& run : runs)
        if (run.type == type) return run.question;
    return nullptr;
}

// Centres the active buttons of a row.
void Center(std::vector<Node*> row) {
    constexpr float gap = 24;
    std::erase_if(row, [](const Node* button) { return !button->IsActiveSelf(); });
    for (std::size_t i = 0; i < row.size(); i++) {
        const float fromMiddle = float(i) - float(row.size() - 1) / 2;
        row[i]->SetLocalPosition({fromMiddle * (row[i]->rectangle->Width() + gap), row[i]->LocalPosition().y});
    }
}

// Of a season that is over.
bool AreCardPrizesWaiting(const PlayerData& player) {
    if (player.cardSeasonStartTimestamp < 1 || player.GetCardLeague() == CardLeagues::None) return false;
    return !CardSeasonData::IsCardSeasonRunning() ||
           player.cardSeasonStartTimestamp < CardSeasonData::GetCurrentSeasonStartTimeTicks();
}
}  // namespace

// --- Set-up

void OptionsMenuUI::OnPress(std::string_view path, std::function<void()> handler) {
    OnClick(path, [this, handler = std::move(handler)] {
        if (!ShouldWeHandleButtonPress()) return;
        PlayButtonClick();
        handler();
    });
}

void OptionsMenuUI::FindOwnComponents() {
    topGroup = FindGameObject("TopGroup")->rectangle;
    midGroup = FindGameObject("MidGroup")->rectangle;
    bottomGroup = FindGameObject("BottomGroup")->rectangle;
    gemAdButton = FindComponent<Button>(adButton);
    FindWorldInformation();

    OnPress("MidGroup/ShopButton", [this] { EnterShopButtonClicked(); });
    OnPress("MidGroup/ButtonPlayerInfo", [this] {
        UseAlphaTweens();
        GoTo(Screen::PlayerInfoUI);
    });
    OnPress("MidGroup/ButtonRespawn", [this] {
        UseAlphaTweens();
        GoTo(Screen::RespawnPopupUI);
    });
    OnPress("MidGroup/ButtonSettings", [this] {
        UseAlphaTweens();
        GoTo(Screen::SettingsUI);
    });
    OnPress("MidGroup/RecipeBookButton", [this] { GoTo(Screen::RecipeBookUI); });
    OnPress("MidGroup/CardCollectionButton", [this] {
        CardCollectionUI::SetCardCollectionUIValues(CardCollectionUI::CollectionView::OwnedCards, GetBlackVeilLayer());
        GoTo(Screen::CardCollectionUI);
    });
    OnPress(adminButton, [this] {
        if (StaticPlayer::playerData && StaticPlayer::playerData->IsStaff()) GoTo(Screen::AdminToolsUI);
    });
    OnPress(adButton, [this] { WatchGemAdButtonPressed(); });
    OnPress(reportButton, [this] { ReportWorldButtonPressed(); });
    OnPress("BottomGroup/ScaleGroup/ButtonBack", [this] { Close(); });
    OnClick("MidGroup/ButtonExitWorld", &OptionsMenuUI::ExitWorldButtonClicked);
}

void OptionsMenuUI::SetLocalizedTexts() {
    for (const Way& way : ways) SetLabel(std::string(way.path) + "/Text", Text(way.text));
    SetLabel("BottomGroup/ScaleGroup/ButtonBack/Text", Text("BUTTON_BACK"));
    SetLabel("BottomGroup/ScaleGroup/Battle/DisableBattleText", Text("END_YOUR_BATTLES_IN_THIS_WORLD"));
}

void OptionsMenuUI::SetupMenu(int, int) {
    FitScreen();
    if (Canvas* canvas = node->GetComponentInParent<Canvas>())
        canvas->resized.Add(this, [this](Vector2) {
            FitScreen();
            if (tweenState == MenuTweenState::Visible) PlaceGroups(true);
        });
}

// Copies the background's only dot into a ring of thirteen.
void OptionsMenuUI::MakeRing(Node* background) {
    constexpr int dots = 13;
    Node* first = FindGameObject(background, "RingPart");
    const float radius = background->rectangle->Width() / 2;
    for (int k = 0; k < dots; k++) {
        Node* dot = k == 0 ? first : first->Copy(background);
        const float angle = -360 * float(k) / dots;
        dot->SetLocalPosition(Toward(90 + angle) * radius);
        dot->SetLocalRotation(angle);
    }
}

// --- Coming and going

// A small screen enlarges the groups, as far as its width allows.
void OptionsMenuUI::FitScreen() {
    const float scale = globalScaleFactorForMenus();
    const Vector2 room = Window::Size() / scale;
    node->SetLocalScale({scale, scale});
    node->SetLocalPosition({});
    node->rectangle->SetSize(room);
    const auto fitting = [&](const Rectangle& content, float whenSmall) {
        return std::min(IsSmallScreen() ? whenSmall : 1, room.x / content.Width());
    };
    midScale = fitting(*midGroup, smallScreenScale);
    for (Rectangle* band : {topGroup.Get(), bottomGroup.Get()}) {
        const float factor =
            fitting(*FindGameObject(band->node, "ScaleGroup")->rectangle, smallScreenScaleTopAndBottom);
        band->node->SetLocalScale({factor, factor});
        band->SetWidth(room.x / factor);
    }
}

namespace {
Vector2 PlaceOf(const Rectangle& band, bool shown) {
    const float outward = band.Pivot().y > 0.5f ? 1 : -1;
    return {0, shown ? 0 : outward * 1.5f * band.Height() * band.node->LocalScale().y};
}
}  // namespace

void OptionsMenuUI::PlaceGroups(bool shown) {
    for (const Tween& tween : {menuTween, topGroupTween, bottomGroupTween}) tween.Drop();
    const float scale = shown ? midScale : globalHiddenScale;
    midGroup->node->SetLocalScale({scale, scale});
    topGroup->SetAnchoredPosition(PlaceOf(*topGroup, shown));
    bottomGroup->SetAnchoredPosition(PlaceOf(*bottomGroup, shown));
}

Routine OptionsMenuUI::DoShowAnimation(bool doInstant) {
    co_await Wait::NextFrame();
    OptionsMenuUIAnimation(true, doInstant);
}
Routine OptionsMenuUI::DoHideAnimation(bool doInstant) {
    co_await Wait::NextFrame();
    OptionsMenuUIAnimation(false, doInstant);
}

void OptionsMenuUI::OptionsMenuUIAnimation(bool show, bool forced) {
    const auto completed = [this, show] {
        tweenState = show ? MenuTweenState::Visible : MenuTweenState::Hidden;
        node->SetActive(show);
    };
    fade.Drop();
    node->rectangle->alpha = 1;
    if (forced) {
        PlaceGroups(show);
        return completed();
    }
    if (std::exchange(fadesNextTime, false)) {
        node->rectangle->alpha = show ? 0 : 1;
        fade = Tweens::Alpha(node->rectangle, show ? 1 : 0, slowScaleSpeed).With(Ease::QuadOut);
    }
    const float scale = show ? midScale : globalHiddenScale;
    menuTween = Tweens::Scale(midGroup->node, {scale, scale}, show ? slowScaleSpeed : quickScaleSpeed)
                    .With(show ? Ease::BackOut : Ease::QuartIn)
                    .WhenDone(this, completed);
    topGroupTween = Tweens::AnchoredPosition(topGroup, PlaceOf(*topGroup, show), defaultScaleSpeed).With(Ease::QuadOut);
    bottomGroupTween =
        Tweens::AnchoredPosition(bottomGroup, PlaceOf(*bottomGroup, show), defaultScaleSpeed).With(Ease::QuadOut);
}

void OptionsMenuUI::HardwareBackButtonPressed() {
    const RootUI* root = ControllerHelper::rootUI;
    if (!root || root->GetTopMostMenuItem() != screen || !ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    Close();
}
// --- What it shows

void OptionsMenuUI::DoVisualRefresh() {
    ShowWays();
    ShowBadges();
    PlaceGroups(false);
    ShowWorldInformation();
    ShowTutorialStep();
    gemAdButton->node->SetLocalScale({1, 1});
    lastGemAdButtonScaleAnimationTime = BrindleTime::Get() - TimeSpan::FromSeconds(1);
}

void OptionsMenuUI::ShowWays() {
    const PlayerData* player = StaticPlayer::playerData;
    gemAdButton->node->SetActive(Shop::HasVideoForGems());
    FindGameObject(adminButton)->SetActive(player && player->IsStaff());
    if (player && player->IsPlayerCurrentlyMod()) SetLabel(std::string(adminButton) + "/Text", Text("MOD_TOOLS"));
    Center({gemAdButton->node, GetExitWorldButtonTransform(), FindGameObject(adminButton)});
    const bool isRun = player && QuestionBeforeLeaving(player->currentWorldType);
    SetLabel("MidGroup/ButtonExitWorld/Text", Text(isRun ? "EXITWORLD" : "MAINMENU"));

    const World* world = FindWorld();
    const std::string owner =
        world && world->lockWorldDataHelper ? world->lockWorldDataHelper->playerWhoOwnsLockId : "";
    FindGameObject(reportButton)
        ->SetActive(player && owner != player->playerId && owner != ConfigData::lockMasterUserOwnerID);
}

void OptionsMenuUI::ShowBadges() {
    const auto show = [this](const std::string& button, const std::string& text) {
        FindGameObject("MidGroup/" + button + "/NewBadge")->SetActive(!text.empty());
        SetLabel("MidGroup/" + button + "/NewBadge/TextNew", text);
    };
    const auto counted = [](int count, const char* one, const char* several) {
        return count < 1 ? "" : Text(count == 1 ? one : several, {std::to_string(count)});
    };
    ItemPacks::CheckNewItems();
    int packs = 0;
    for (const auto& [category, unseen] : ItemPacks::newItemPacks) packs += int(unseen.size());
    show("ShopButton", counted(packs, "NEW_PACK", "NEW_PACKS"));
    show("RecipeBookButton", counted(RecipeBookUI::GetUnseenItemsCount(), "NEW_RECIPE", "NEW_RECIPES"));
    const PlayerData* player = StaticPlayer::playerData;
    if (CardSeasonData::IsBattleHourActive())
        return show("CardCollectionButton", Exclaimed(Text("CARD_SEASON_BATTLE_HOUR_ACTIVE")));
    show("CardCollectionButton", player && AreCardPrizesWaiting(*player) ? Text("PRIZES_TO_CLAIM") : "");
}

void OptionsMenuUI::ShowTutorialStep() {
    RootUI* root = ControllerHelper::rootUI;
    if (!root || !Tutorial::IsIn(TutorialState::TutorialPhase3)) return;
    const bool isShop = Tutorial::currentStep == Tutorial::Step::OpenOptionsMenuForBasicClothes;
    if (!isShop && Tutorial::currentStep != Tutorial::Step::OpenOptionsMenuForMainMenu) return;
    // The veil's size depends on the scales of all parents, so the group needs its full size for a moment.
    midGroup->node->SetLocalScale({midScale, midScale});
    root->ShowTutorialBlackVeil(isShop ? GetShopButtonTransform() : GetExitWorldButtonTransform(), slowScaleSpeed);
    midGroup->node->SetLocalScale({globalHiddenScale, globalHiddenScale});
    Tutorial::Advance();
}

void OptionsMenuUI::Update() {
    if (!gemAdButton->IsActiveAndEnabled() || !gemAdButton->interactable) return;
    const DateTime now = BrindleTime::Get();
    const float time =
        float((now - lastGemAdButtonScaleAnimationTime).TotalSeconds()) - gemAdButtonAnimationIntervalInSeconds;
    constexpr float half = gemAdButtonAnimationDurationInSeconds / 2;
    if (time >= gemAdButtonAnimationDurationInSeconds) lastGemAdButtonScaleAnimationTime = now;
    const float scale = Lerp(gemAdButtonAnimationScale, 1, std::abs(half - time) / half);
    gemAdButton->node->SetLocalScale({scale, scale});
}

// --- The ways to other screens

void OptionsMenuUI::GoTo(Screen next) {
    if (RootUI* root = ControllerHelper::rootUI) root->SwapToMenu(screen, next);
}

void OptionsMenuUI::EnterShopButtonClicked() {
    const PlayerData* player = StaticPlayer::playerData;
    if (player && !ConfigData::IsShopAllowedByWorldType(player->currentWorldType)) {
        if (NotificationController* notices = ControllerHelper::notificationController)
            notices->MakeUINotification(NotificationType::CanNotAccessNow, GetShopButtonTransform());
        return;
    }
    Close();
    Shop::Open();
}

// During the video, friends see the player as being in the shop.
void OptionsMenuUI::WatchGemAdButtonPressed() {
    if (!Shop::HasVideoForGems()) return;
    OutgoingMessages::SendLocationStatusUpdate("#shop");
    Shop::WatchVideoForGems([menu = Ref<OptionsMenuUI>(this)] {
        if (const World* world = FindWorld()) OutgoingMessages::SendLocationStatusUpdate(world->worldName);
        if (menu) menu->ShowWays();
    });
}

void OptionsMenuUI::ReportWorldButtonPressed() {
    const World* world = FindWorld();
    Reports::AboutWorld(world ? world->worldName : "");
    GoTo(Screen::ReportPopupUI);
}

// --- The way out

void OptionsMenuUI::ExitWorldButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    if (Tutorial::IsIn(TutorialState::TutorialPhase3)) {
        if (Tutorial::currentStep != Tutorial::Step::GoToMainMenu) return;
        StaticPlayer::playerData->ChangeTutorialState(TutorialState::TutorialPhase4, false);
    }
    PlayButtonClick();
    const World* world = FindWorld();
    const char* question =
        world ? QuestionBeforeLeaving(ConfigData::GetWorldTypeByWorldName(world->worldName)) : nullptr;
    if (!question) return ExitWorld("");
    Ask({.topic = Text("REALLY_EXIT"),
         .body = Text(question),
         .destroys = true,
         .onYes = [] { ExitWorld(StaticPlayer::GetAndResetLastWorldBeforeTeleport()); },
         .analyticsKey = "REALLY_EXIT"});
}

void OptionsMenuUI::ExitWorld(const std::string& newWorldName) {
    if (newWorldName.empty()) {
        AudioManager::Tell(&AudioManager::FadeOutMusic);
        LoadingScreenController::ShowLoading();
        return SceneLoader::GoFromWorldToMainMenu();
    }
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(newWorldName, "", {ControllerHelper::rootUI, [](WorldJoinResult) {
                                                                       SceneLoader::ClearPotentialNewTargetValues();
                                                                       ExitWorld("");
                                                                   }});
}
