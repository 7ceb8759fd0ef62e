#include "client/account/CharacterCreation.h"

#include "base/Random.h"
#include "base/Settings.h"
#include "client/account/ui/LooksPickers.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/session/startup/Updater.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "client/ui/widgets/Figure.h"
#include "client/world/NameTag.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "model/config/Avatar.h"
#include "model/config/Economy.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"

namespace {
constexpr const char* dueKey = "CharacterIsDue";

class CharacterCreationPopupUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &CharacterCreationPopupUI::GoOn);
        Rows::OnChoose(*node, "Genders/Male", [this] { Choose(Gender::Male); });
        Rows::OnChoose(*node, "Genders/Female", [this] { Choose(Gender::Female); });
    }
    void HardwareBackButtonPressed() override {}  // the player can't skip it

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        gender = Gender::Female;
        skinColorIndex = ConfigData::defaultSkinColorIndex;
        LooksPickers::ShowSkins(*this, "Skins/Skin", skinColorIndex, [this](int tone) {
            skinColorIndex = tone;
            ShowFigures();
        });
        HoldFrame(false);
        ShowStep(false);
        ShowFigures();
    }

    void ShowStep(bool withFlags) {
        SetLabel("HeaderText", Text(withFlags ? "CHOOSE_FLAG" : "CHOOSE_GENDER"));
        for (const char* piece : firstStep) {
            FindGameObject(piece)->SetActive(!withFlags);
            FindGameObject(piece)->SetLocalScale({1, 1});
        }
        FindGameObject("Flags")->SetActive(withFlags);
    }
    // The frame keeps its size and its pieces their places while they shrink or grow.
    void HoldFrame(bool holds) {
        node->rectangle->layout->SetEnabled(!holds);
        node->rectangle->fitter->SetEnabled(!holds);
    }
    // The first step shrinks away, then the flags grow.
    void GoToFlags() {
        HoldFrame(true);
        std::vector<Tween> shrinking;
        for (const char* piece : firstStep)
            shrinking.push_back(Tweens::Scale(FindGameObject(piece), hidden, defaultScaleSpeed));
        change = Tweens::Together(this, defaultScaleSpeed, shrinking).WhenDone(this, [this] {
            PlayerData* me = StaticPlayer::playerData;
            if (!me) return Close();
            me->gender = gender;
            me->skinColorIndex = me->skinColorIndexBeforeOverride = skinColorIndex;
            LooksPickers::ShowFlags(*this, "Flags/Flag", me->countryCode,
                                    [me](int country) { me->countryCode = std::int16_t(country); });
            HoldFrame(false);
            ShowStep(true);
            ForceLayout(node->rectangle);
            HoldFrame(true);
            Node* flags = FindGameObject("Flags");
            flags->SetLocalScale(hidden);
            change = Tweens::Scale(flags, {1, 1}, defaultScaleSpeed).WhenDone(this, [this] { HoldFrame(false); });
        });
    }

    void Choose(Gender chosen) {
        gender = chosen;
        ShowFigures();
    }
    // The figure that isn't chosen sleeps.
    void ShowFigures() {
        for (const Gender each : {Gender::Male, Gender::Female}) {
            Node* card = FindGameObject(each == Gender::Male ? "Genders/Male" : "Genders/Female");
            PlayerFaceData looks = FirstOutfit(each);
            looks.skinColorIndex = skinColorIndex;
            AvatarCopy& avatar = FindComponent<Figure>(card, "Figure")->Avatar();
            avatar.Wear(looks);
            FindGameObject(card, "Chosen")->SetActive(each == gender);
            if (each != gender) avatar.PlayMainAnimation(AnimationNames::Sleep);
            FindComponent<Figure>(card, "Figure")->color = each == gender ? Color::white : Color{0.5f, 0.5f, 0.5f, 1};
        }
    }

    void GoOn() {
        PlayerData* me = StaticPlayer::playerData;
        if (!me) return Close();
        if (change.IsRunning()) return;  // a second tap would skip the flags
        FindGameObject("Flags")->IsActiveSelf() ? Finish(*me) : GoToFlags();
    }

    void Finish(PlayerData& me) {
        TutorialAnalytics::Record(TutorialAnalytics::Step::FlagSelected);
        me.FinalizeGenderSelectionBeforeTutorialStarts();
        OutgoingMessages::SendCharacterCreatedMessage(gender, me.countryCode, skinColorIndex);
        CharacterCreation::SetDue(false);
        const WorldController* world = ControllerHelper::worldController;
        if (Player* avatar = world ? world->player.Get() : nullptr) {
            NameTag::Show(me);
            const bool isFemale = gender == Gender::Female;
            avatar->ChangeWearable(isFemale ? ConfigData::newPlayerInitHatFemale : ConfigData::newPlayerInitHatMale,
                                   false);
            avatar->ChangeWearable(
                isFemale ? ConfigData::newPlayerInitClothesFemale : ConfigData::newPlayerInitClothesMale, false);
        }
        Close();
    }
    void HideCompleted() override {
        PopupMenuUI::HideCompleted();
        if (const auto once = std::exchange(CharacterCreation::whenDone, {})) once();
    }

    static constexpr const char* firstStep[] = {"Genders", "SkinTone", "Skins"};
    static constexpr Vector2 hidden{globalHiddenScale, globalHiddenScale};
    Gender gender = Gender::Female;
    int skinColorIndex = 0;
    Tween change;  // from one step to the next
};
const ScreenMaker<CharacterCreationPopupUI> ENTRY{Screen::CharacterCreationPopupUI};

// ------------------------------------------------------------------------------------------------ the scene

// Stars that twinkle, each at its own pace.
void ScatterStars(Node* sky) {
    constexpr int count = 65;
    const Vector2 size = Window::Size();
    for (int i = 0; i < count; i++) {
        const float side = Random::Range(3.0f, 9.0f);
        Node* star = CreatePiece("Star", sky, {side, side});
        star->rectangle->SetAnchor({0, 0});
        star->rectangle->SetAnchoredPosition({Random::Range(0.0f, size.x), Random::Range(size.y * 0.35f, size.y)});
        auto* light = star->AddComponent<Image>();
        light->isTouchTarget = false;
        light->color.a = 0.9f;
        Tweens::Alpha(light, Random::Range(0.0f, 0.5f), Random::Range(2.0f, 5.0f)).PingPong(1'000'000);
    }
}

class CharacterCreationLogic : public Component {
public:
    void Start() override {
        if (!StaticPlayer::playerData) return SceneLoader::LoadTitleScene(HardReconnectReason::None);
        LoadingScreenController::HideLoading();
        if (AudioManager* audio = ControllerHelper::audioManager) audio->PlayMainMenuMusic();
        ScatterStars(Scenes::FindByName("CharacterCreationCanvas"));
        CharacterCreation::whenDone = [] { Scenes::Load(SceneLoader::mainMenuSceneName); };
        if (TermsPopupUI::AreAcceptedHere()) return Show(Screen::CharacterCreationPopupUI);
        const auto accept = [] {
            TermsPopupUI::KeepAcceptance(true);
            Show(Screen::CharacterCreationPopupUI);
        };
        TermsPopupUI::SetupTermsPopup({.accepted = accept, .declined = [] { SceneLoader::ReloadGame(); }}, false);
        Show(Screen::TermsPopupUI);
    }

private:
    static void Show(Screen popup) {
        const Vector2 size = Window::Size();
        Screens::Create(popup, Scenes::FindByName("CharacterCreationCanvas"), int(size.x), int(size.y))
            ->ShowMenu(false);
    }
};

void BuildScene() {
    Node::Create("Updater")->AddComponent<Updater>();
    Node* eye = Node::Create("CharacterCreaterMainCamera");
    eye->tag = "MainCamera";
    PassingLand::Create(eye, PassingLand::Hour::Evening)->groundAt = 0.1f;
    Canvas::Create("CharacterCreationCanvas");
    Node::Create("CharacterCreationLogic")->AddComponent<CharacterCreationLogic>();
}
const SceneMaker ENTRY{SceneLoader::characterCreationSceneName, BuildScene};
}  // namespace

void CharacterCreation::SetDue(bool isDue) {
    Settings::Device().SetInt(dueKey, isDue);
    Settings::Device().Save();
}
bool CharacterCreation::IsDue() { return Settings::Device().GetInt(dueKey) == 1; }
