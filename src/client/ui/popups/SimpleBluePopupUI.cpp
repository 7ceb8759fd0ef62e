// The popup behind Announce.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/ui/widgets/UISpriteAnimation.h"

namespace {
class SimpleBluePopupUI : public QueuedPopupUI<Announcement> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &SimpleBluePopupUI::SayYes);
        OnPress("ActionButton", &SimpleBluePopupUI::SayYes);
        OnPress("NegativeButton", &SimpleBluePopupUI::SayNo);
        animation = FindGameObject("PopupImage")->GetOrAddComponent<UISpriteAnimation>();
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        const bool hasOneButton = !request->yes.empty() && request->no.empty();
        Press([this, hasOneButton] { hasOneButton ? SayYes() : SayNo(); });
    }

private:
    void ShowCompleted() override {
        QueuedPopupUI::ShowCompleted();
        if (!request->isPrize) return;
        AudioManager::Play(SoundType::ClaimPrizeShow);
        ScreenParticles::PlayOnTop(animation->node, "PrizeClaimed");
    }
    void SayYes() {
        if (request->isPrize) {
            AudioManager::Play(SoundType::LevelUpPlayer);
            ScreenParticles::PlayOnTop(FindGameObject("ActionButton"), "LevelReached");
        }
        Fly(request->prizes, node->rectangle->OnScreen().Center(), std::exchange(request->onPrizesArrived, nullptr));
        Answer(request->onYes);
    }
    void SayNo() { Answer(request->onNo); }
    void HideCompleted() override {
        QueuedPopupUI::HideCompleted();
        if (const auto closed = std::exchange(request->onClosed, nullptr)) closed();
    }
    Ref<UISpriteAnimation> animation;
};
const ScreenMaker<SimpleBluePopupUI> ENTRY{Screen::SimpleBluePopupUI};
}  // namespace

void Announce(Announcement announcement) {
    SimpleBluePopupUI::Queue(Screen::SimpleBluePopupUI, std::move(announcement));
}

void SimpleBluePopupUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    SetLabel("HeaderText", request->topic);
    ShowIfAny("BodyText", request->body);
    ShowIfAny("BottomText1", request->bottom1);
    ShowIfAny("BottomText2", request->bottom2);
    SetLabel("RibbonBG/RibbonText", request->ribbon);
    FindGameObject("RibbonBG")->SetActive(!request->ribbon.empty());

    std::vector<const Sprite*> frames;
    for (const std::string& name : request->pictures) frames.push_back(Sprites::Find(name));
    animation->Show(frames);
    animation->node->SetActive(!frames.empty());

    const bool asks = !request->no.empty();
    SetLabel("PositiveButton/PositiveText", request->yes)->node->Parent()->SetActive(asks);
    SetLabel("NegativeButton/NegativeText", request->no)->node->Parent()->SetActive(asks);
    SetLabel("ActionButton/ActionText", request->yes)->node->Parent()->SetActive(!asks && !request->yes.empty());
    AudioManager::Play(SoundType::ActivateBlock, BlockType::TutorialBot);
    if (!request->analyticsKey.empty()) MetriskAnalytics::TrackPopupShown(request->analyticsKey);
}
