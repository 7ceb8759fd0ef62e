// What the player has just received: one item or two, or an amount of something else.
#include "client/audio/AudioManager.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "features/rewards/Rewards.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
RewardType SlotsNameOf(RewardClaimType reward) {
    switch (reward) {
        case RewardClaimType::Gems: return RewardType::Gem;
        case RewardClaimType::XP: return RewardType::XP;
        case RewardClaimType::VIP: return RewardType::VIP;
        case RewardClaimType::RediDores: return RewardType::RediDore;
        default: return RewardType::Item;
    }
}

class ClaimPopup : public QueuedPopupUI<RewardOffer> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ClaimPopup::Accept);
        OnPress("ActionButton", &ClaimPopup::Accept);
        OnPress("NegativeButton", &ClaimPopup::Refuse);
        for (const char* prize : {"Prizes/First", "Prizes/Second"})
            FindComponent<GenericUIItemSlot>(std::string(prize) + "/ItemSlot")->tapped.Add(this, [this, prize] {
                Press([this, prize] { Explain(prize); });
            });
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { IsOffer() ? Refuse() : Accept(); });
    }

private:
    bool IsOffer() const { return request->mode == PopupMode::OkAndCancel; }
    void Accept() { Answer(request->positiveAction); }
    void Refuse() { Answer(request->negativeAction); }
    void ShowPrize(const std::string& path, InventoryKey item, int amount);
    void Explain(const std::string& path);
    void ShowCompleted() override {
        QueuedPopupUI::ShowCompleted();
        if (request->hasFanfare) ScreenParticles::Play(FindGameObject("Prizes/First/ItemSlot"), "PrizeClaimed");
    }
};
const ScreenMaker<ClaimPopup> ENTRY{Screen::GenericClaimPopupUI};
}  // namespace

void GenericClaimPopupUI::Show(RewardOffer offer) {
    const auto fillUp = [](std::string& text, const char* key) {
        if (text.empty()) text = Text(key);
    };
    fillUp(offer.topic, "CONGRATULATIONS");
    fillUp(offer.positiveText, "ACCEPT");
    fillUp(offer.negativeText, "CANCEL");
    ClaimPopup::Queue(Screen::GenericClaimPopupUI, std::move(offer));
}

void ClaimPopup::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    SetLabel("HeaderText", request->topic);
    FindComponent<Image>("HeaderBG")->SetSprite(request->hasFanfare ? "ui/ribbon-blue" : "ui/sign");
    ShowPrize("Prizes/First", request->item, request->amount);
    ShowPrize("Prizes/Second", request->secondItem, request->secondAmount);
    FindGameObject("Prizes/Second")->SetActive(!request->secondItem.IsNone());
    auto* figure = FindComponent<Figure>("Prizes/First/Figure");
    figure->Clear();
    if (request->figure) request->figure(*figure);
    FindGameObject("Prizes/First/ItemSlot")->SetActive(!request->figure);
    ShowIfAny("BodyText", request->description);
    const int xp = request->xp;
    ShowIfAny("XPText", xp > 0 ? "+" + TextManager::SeparateThousandsWithSpaces(xp) + " XP" : "");

    SetLabel("PositiveButton/PositiveText", request->positiveText)->node->Parent()->SetActive(IsOffer());
    SetLabel("NegativeButton/NegativeText", request->negativeText)->node->Parent()->SetActive(IsOffer());
    SetLabel("ActionButton/ActionText", request->positiveText)->node->Parent()->SetActive(!IsOffer());
    if (request->hasFanfare) AudioManager::Play(SoundType::ClaimPrizeShow);
}

void ClaimPopup::ShowPrize(const std::string& path, InventoryKey item, int amount) {
    auto* slot = FindComponent<GenericUIItemSlot>(path + "/ItemSlot");
    const bool isItem = request->reward == RewardClaimType::Item;
    isItem ? slot->Show(item) : slot->Show(SlotsNameOf(request->reward), 0);
    std::string number = TextManager::SeparateThousandsWithSpaces(amount);
    if (request->isCut) number = "<#FF3333FF>" + number + "</color>";
    SetLabel(path + "/PrizeAmountText", request->reward == RewardClaimType::VIP ? Text("X_DAYS_VIP", {number})
                                        : amount > 1 || request->isCut          ? number
                                                                                : "");
    const auto rarity = isItem ? ConfigData::GetGenericItemRarity(item) : ItemRollValuation::Common;
    auto* flare = FindComponent<Image>(path + "/Flare");
    flare->node->SetActive(request->hasFanfare && !request->figure && !(isItem && rarity == ItemRollValuation::Common));
    flare->sprite = UISpriteStorage::GetItemRarityGlow(rarity);
}

void ClaimPopup::Explain(const std::string& path) {
    const InventoryKey item = path == "Prizes/First" ? request->item : request->secondItem;
    const Vector2 place = FindGameObject(path + "/ItemSlot")->rectangle->OnScreen().Center();
    request->reward == RewardClaimType::Item ? ShowOverUI::Show(place, item)
                                             : ShowOverUI::Show(place, SlotsNameOf(request->reward), request->amount);
}
