// A gift to unwrap: two halves of a picture hide it, until a tap lets them shrink away. The server has given it
// already.
#include <cmath>

#include "client/audio/AudioManager.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
class GiftPopup : public QueuedPopupUI<FreePrize> {
public:
    void FindOwnComponents() override {
        OnPress("Prize/Wrapping", &GiftPopup::Unwrap);
        node->GetOrAddComponent<TouchArea>()->click.Add(this, [this](const PointerEvent&) {  // or a tap on the text
            if (isWrapped) Press([this] { Unwrap(); });
        });
        OnPress("ActionButton", [this] { Close(); });
        FindComponent<GenericUIItemSlot>("Prize/ItemSlot")->tapped.Add(this, [this] {
            if (request->item.IsNone() || isWrapped) return;
            Press([this] {
                ShowOverUI::Show(FindGameObject("Prize/ItemSlot")->rectangle->OnScreen().Center(), request->item);
            });
        });
    }
    void DoVisualRefresh() override;
    // Unwraps the gift first, and then closes.
    void HardwareBackButtonPressed() override {
        Press([this] { isWrapped ? Unwrap() : Close(); });
    }
    void OnMisclick() override {
        if (!isWrapped) HardwareBackButtonPressed();
    }
    void Update() override;

private:
    void Unwrap();
    void Reveal();
    bool isWrapped = false;
    Tween unwrapping;
};
const ScreenMaker<GiftPopup> ENTRY{Screen::FreePrizeClaimPopupUI};

void GiftPopup::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    unwrapping.Drop();
    isWrapped = !request->isTaken;
    SetLabel("HeaderText", request->topic);
    const bool isPresent =
        request->wrapping == MiscSprites::HalfPresentActive || request->wrapping == MiscSprites::HalfPresentInactive;
    FindComponent<Image>("HeaderBG")->SetSprite(isPresent ? "ui/ribbon-red" : "ui/ribbon-blue");
    SetLabel("BodyText", isWrapped ? Text("TAP_TO_UNWRAP") : request->description);
    SetLabel("ActionButton/ActionText", Text(isWrapped ? "CLAIM" : "CLOSE"));
    auto* slot = FindComponent<GenericUIItemSlot>("Prize/ItemSlot");
    if (request->reward == RewardClaimType::Item)
        slot->Show(request->item);
    else
        slot->Show(request->reward == RewardClaimType::Gems ? RewardType::Gem : RewardType::RediDore, 0);
    SetLabel("Prize/Amount", request->amount > 1 ? TextManager::SeparateThousandsWithSpaces(request->amount) : "");
    Node* wrapping = FindGameObject("Prize/Wrapping");
    wrapping->SetActive(true);
    wrapping->SetLocalScale({1, 1});
    for (const char* half : {"Left", "Right"})
        FindComponent<Image>(wrapping, half)->sprite = UISpriteStorage::GetMiscSprite(request->wrapping);
    for (const char* hidden : {"Prize/ItemSlot", "Prize/Amount"}) FindGameObject(hidden)->SetActive(false);
    FindGameObject("ActionButton")->SetActive(!isWrapped);
}

// It wiggles for a second, and rests for two.
void GiftPopup::Update() {
    if (isWrapped && WasEnterPressed()) Press([this] { Unwrap(); });
    QueuedPopupUI::Update();
    const bool wiggles = isWrapped && !unwrapping.IsRunning() && std::int64_t(Clock::unscaledTime) % 3 == 0;
    const float swing = wiggles ? 3 * std::sin(50 * float(std::fmod(Clock::unscaledTime, 3))) : 0;
    Rectangle* wrapping = FindGameObject("Prize/Wrapping")->rectangle;
    wrapping->SetAnchoredPosition({swing, wrapping->AnchoredPosition().y});
    wrapping->node->SetLocalRotation(swing);
}

void GiftPopup::Unwrap() {
    if (!isWrapped || unwrapping.IsRunning()) return;
    unwrapping = Tweens::Scale(FindGameObject("Prize/Wrapping"), {globalHiddenScale, globalHiddenScale}, 0.6f)
                     .With(Ease::ElasticIn)
                     .WhenDone(this, [this] { Reveal(); });
}

void GiftPopup::Reveal() {
    isWrapped = false;
    FindGameObject("Prize/Wrapping")->SetActive(false);
    for (const char* shown : {"Prize/ItemSlot", "Prize/Amount", "ActionButton"}) FindGameObject(shown)->SetActive(true);
    SetLabel("BodyText", request->description);
    AudioManager::Play(SoundType::ClaimPrizeShow);
    ScreenParticles::Play(FindGameObject("Prize/ItemSlot"), "PrizeClaimed");
}
}  // namespace

void FreePrizeClaimPopupUI::Show(FreePrize prize) { GiftPopup::Queue(Screen::FreePrizeClaimPopupUI, std::move(prize)); }
