#include "client/ui/widgets/ResultsUI.h"

#include "client/looks/AvatarCopy.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Layouts.h"
#include "model/config/Device.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void ResultsUI::FindOwnComponents() { OnClick("BottomGroup/PositiveButton", &ResultsUI::HardwareBackButtonPressed); }

void ResultsUI::HardwareBackButtonPressed() {
    Press([] {
        if (leave) leave();
    });
}

// --- Coming and going: the middle grows between two bands that close in

void ResultsUI::DoVisualRefresh() {
    node->SetActive(true);
    FindGameObject("Middle")->SetLocalScale({globalHiddenScale, globalHiddenScale});
    node->rectangle->alpha = 0;
}

Routine ResultsUI::DoShowAnimation(bool) {
    co_await Wait::NextFrame();
    Slide(true);
}
Routine ResultsUI::DoHideAnimation(bool) {
    co_await Wait::NextFrame();
    Slide(false);
}

void ResultsUI::Slide(bool show) {
    tweenState = MenuTweenState::Tweening;
    for (const char* band : {"TopGroup", "BottomGroup"}) {
        auto* group = FindGameObject(band)->rectangle;
        const Vector2 away{0, group->Height() * 1.5f * (band == std::string_view("TopGroup") ? 1.0f : -1.0f)};
        if (show) group->SetAnchoredPosition(away);
        Tweens::AnchoredPosition(group, show ? Vector2() : away, defaultScaleSpeed);
    }
    Tweens::Alpha(node->rectangle, show ? 1.0f : 0.0f, slowScaleSpeed).With(Ease::Linear);
    const float scale = show ? FittingScale() : globalHiddenScale;
    menuTween = Tweens::Scale(FindGameObject("Middle"), {scale, scale}, show ? slowScaleSpeed : quickScaleSpeed)
                    .With(show ? Ease::BackOut : Ease::QuartIn)
                    .WhenDone(this, [this, show] {
                        tweenState = show ? MenuTweenState::Visible : MenuTweenState::Hidden;
                        if (!show) node->SetActive(false);
                    });
}

float ResultsUI::FittingScale() const {
    Rectangle* middle = FindGameObject("Middle")->rectangle;
    ForceLayout(middle);
    const Vector2 wanted = middle->layout->PreferredSize(middle->Width());
    return std::min({1.0f, middle->Height() / std::max(1.0f, wanted.y), middle->Width() / std::max(1.0f, wanted.x)});
}

// --- What it shows

void ResultsUI::ShowTitle(const std::string& text, Outcome outcome) {
    static constexpr const char* colors[] = {"#59FA14FF", "#FFFFFFFF", "#F8335DFF"};
    SetLabel("TopGroup/HeaderText", fmt::format("<{}>{}</color>", colors[int(outcome)], text));
}

void ResultsUI::ShowPrizes(std::string_view slot, const std::vector<CollectableData>& prizes) {
    RowsOf(slot).Show(int(prizes.size()), [&](Node& box, int index) {
        const CollectableData& prize = prizes[std::size_t(index)];
        const InventoryKey key = prize.GetInventoryKey();
        const ItemRollValuation rarity = ConfigData::GetGenericItemRarity(key);
        const auto show = [](Image* image, const Sprite* sprite) {
            image->sprite = sprite;
            image->node->SetActive(sprite != nullptr);
        };
        Image *icon = FindComponent<Image>(&box, "Icon"), *frame = FindComponent<Image>(&box, "Frame"),
              *flare = FindComponent<Image>(&box, "Flare");
        ItemPictures::Set(icon, key);
        show(FindComponent<Image>(&box, "Shadow"), ConfigData::useShadows ? icon->sprite : nullptr);
        show(FindComponent<Image>(&box, "Badge"), UISpriteStorage::GetItemRarityBadge(rarity, false));
        frame->sprite = UISpriteStorage::GetItemRaritySlot(rarity);
        frame->shift = UISpriteStorage::GetItemRaritySlotShift(rarity);
        flare->node->SetActive(rarity > ItemRollValuation::Common);
        flare->sprite = UISpriteStorage::GetItemRarityGlow(rarity);
        FindComponent<Label>(&box, "Name")->SetText(TextManager::GetBlockTypeOrSeedName(key));
        FindComponent<Label>(&box, "Amount")->SetText(prize.amount > 0 ? std::to_string(prize.amount) : "");
        Rows::OnPress(box, "", [&box, key] { ShowOverUI::Show(box.rectangle->OnScreen().Center(), key); });
    });
}

void ResultsUI::ShowAvatarDying(std::string_view figure) {
    if (!StaticPlayer::playerData) return;
    constexpr int fallen = 8;  // the picture of the animation that shows it best
    AvatarCopy& avatar = FindComponent<Figure>(figure)->Avatar();
    avatar.Wear(LooksOf(*StaticPlayer::playerData));
    avatar.Freeze(AnimationNames::Dying, fallen, AnimationNames::FaceDying);
}
