// What the player has won or bought, in boxes: a tap opens one. Bought packs can be bought again at once.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Window.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "features/shop/Purchases.h"
#include "features/shop/ShopTile.h"
#include "model/config/Limits.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
using enum ItemRollValuation;

SoundType SoundOf(ItemRollValuation rarity) {
    switch (rarity) {
        case None: return SoundType::NONE;
        case Rare: return SoundType::ShopFlipCardRare;
        case UltraRare: return SoundType::ShopFlipCardUltraRare;
        case Legendary:
        case LegendaryPlus: return SoundType::ShopFlipCardLegendary;
        default: return SoundType::ShopFlipCard;
    }
}

// In the intro tutorial, three boxes have to be opened one after the other.
bool IsTutorialAt(Tutorial::Step step) {
    return Tutorial::IsIn(TutorialState::TutorialPhase3) && Tutorial::currentStep == step;
}
bool IsBoxForTutorial(int index) {
    using enum ForcedTutorialStep;
    const Tutorial::Step step = Tutorial::currentStep;
    const bool isLed = Tutorial::IsIn(TutorialState::TutorialPhase3) && step >= TapTheBox1 && step <= TapTheBox3;
    return isLed && index == int(step) - int(TapTheBox1);
}

class OpenItemPackUI : public QueuedPopupUI<Reveal> {
public:
    void FindOwnComponents() override {
        OnPress("CloseButton", &OpenItemPackUI::Leave);
        OnPress("RebuyButton", &OpenItemPackUI::BuyAgain);
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {  // only closes once everything has been seen
        Press([this] { IsAllOpen() ? Leave() : OpenAll(); });
    }
    void OnMisclick() override {}
    void Update() override {
        QueuedPopupUI::Update();
        if (WasEnterPressed() && !IsAllOpen()) OpenAll();
    }

private:
    float ScaleForScreen() const override;
    bool IsAllOpen() const { return opened == int(request->items.size()); }
    void Fill(Node& box, int index);
    void Open(Node& box, int index);
    void OpenAll() {
        if (Tutorial::IsIn(TutorialState::TutorialPhase3)) return;  // the tutorial leads from box to box
        const Rows& boxes = RowsOf("Boxes/Box");
        for (int i = 0; i < boxes.Count(); i++)
            if (FindComponent<Button>(boxes[i], "")->clicked.HasListeners()) Open(*boxes[i], i);
    }
    void ShowPrize(Node& box, const ItemWon& won);
    void ShowButtons();
    void Leave() {
        Close();
        if (!IsTutorialAt(Tutorial::Step::CloseClothes)) return;
        Tutorial::Advance();
        ControllerHelper::rootUI->Close(Screen::MainMenuShop);
    }
    void BuyAgain() {
        const std::string pack = request->packToBuyAgain;
        Close();
        Purchases::Buy(pack);
    }
    int opened = 0;
};
const ScreenMaker<OpenItemPackUI> ENTRY{Screen::OpenItemPackUI};

std::string NameOf(const ItemWon& won) {
    return won.isByteCoins ? TextManager::GetCurrencyText(Currency::RediDore, won.amount)
                           : TextManager::GetBlockTypeOrSeedName(won.item);
}
}  // namespace

void Purchases::Show(Reveal reveal) {
    for (ItemWon& won : reveal.items)
        if (won.rarity == None) won.rarity = won.isByteCoins ? Common : ConfigData::GetGenericItemRarity(won.item);
    if (!reveal.items.empty()) OpenItemPackUI::Queue(Screen::OpenItemPackUI, std::move(reveal));
}
void Shop::ShowWon(std::vector<ItemWon> items, WonLook look) {
    Purchases::Show({.items = std::move(items), .look = std::move(look)});
}

// It fills the screen.
float OpenItemPackUI::ScaleForScreen() const {
    const Vector2 size = node->rectangle->Size(), screen = Window::Size();
    return std::min({globalScaleFactor(), screen.x / size.x, screen.y / size.y});
}

void OpenItemPackUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    const int count = int(request->items.size());
    const bool isOpen = request->look.isOpen;
    opened = isOpen ? count : 0;
    if (IsTutorialAt(Tutorial::Step::BuyBasicClothes)) Tutorial::Advance();
    const std::string task = Text(count > 1 ? "TAP_THE_BOXES" : "TAP_THE_BOX");
    SetLabel("HeaderText", !request->look.title.empty() ? request->look.title : isOpen ? Text("YOU_GOT") + ":" : task);
    ShowIfAny("SubHeaderText", request->look.subtitle);

    ShopTile::Arrange(*FindComponent<ScrollView>("Boxes"), node->rectangle->Width(), count, count < 4 ? 1 : 2,
                      {340, 380});
    RowsOf("Boxes/Box").Show(count, [this](Node& box, int i) { Fill(box, i); });
    ForceLayout(node->rectangle);
    FindComponent<ScrollView>("Boxes")->SetNormalizedPosition({0, 1});
    ShowButtons();
}

void OpenItemPackUI::Fill(Node& box, int index) {
    const ItemWon& won = request->items[std::size_t(index)];
    box.SetLocalScale({1, 1});
    FindComponent<Image>(&box, "Back")->SetSprite("ui/shop/Box");
    FindComponent<Image>(&box, "Back")->shift = {};
    FindComponent<Image>(&box, "Flash")->SetAlpha(0);
    for (const char* piece : {"Plan", "Light", "Shadow", "Icon", "Badge", "Amount", "Name"})
        BaseMenuUI::FindGameObject(&box, piece)->SetActive(false);
    BaseMenuUI::FindGameObject(&box, "Closed")->SetActive(true);
    if (request->look.isOpen) return ShowPrize(box, won);
    Rows::OnPress(box, "", [this, &box, index] { Open(box, index); });
}

// The box turns to its edge, and back with the prize on it.
void OpenItemPackUI::Open(Node& box, int index) {
    constexpr float quick = 0.05f, edge = 0.001f;
    const bool isLed = Tutorial::IsIn(TutorialState::TutorialPhase3);
    if (isLed && !IsBoxForTutorial(index)) return;
    if (isLed) Tutorial::Advance();
    FindComponent<Button>(&box, "")->clicked.Clear();
    const ItemWon won = request->items[std::size_t(index)];
    if (const SoundType sound = SoundOf(won.rarity); sound != SoundType::NONE) AudioManager::Play(sound);
    Tweens::Scale(&box, {edge, 1}, quick).WhenDone(this, [this, &box, won] {
        ShowPrize(box, won);
        Image* flash = FindComponent<Image>(&box, "Flash");
        flash->color = UISpriteStorage::GetItemRarityBadgeColor(won.rarity, false);
        flash->SetAlpha(1);
        flash->node->SetLocalRotation(0);
        Tweens::Alpha(flash, 0, 0.25f).With(Ease::SineInOut);
        Tweens::Rotation(flash->node, -90, 0.3f).With(Ease::SineInOut);
        if (won.rarity >= Rare) ScreenParticles::Play(&box, won.rarity >= Legendary ? "LevelReached" : "PrizeClaimed");
        Tweens::Scale(&box, {1, 1}, quick);
    });
    opened++;
    ShowButtons();
}

void OpenItemPackUI::ShowPrize(Node& box, const ItemWon& won) {
    BaseMenuUI::FindGameObject(&box, "Closed")->SetActive(false);
    Image *icon = FindComponent<Image>(&box, "Icon"), *shadow = FindComponent<Image>(&box, "Shadow"),
          *light = FindComponent<Image>(&box, "Light");
    ItemPictures::Set(icon, won.isByteCoins ? InventoryKey() : won.item);
    if (won.isByteCoins) icon->SetSprite("ui/store/RediDores");
    shadow->sprite = icon->sprite;
    icon->node->SetActive(icon->sprite != nullptr);
    shadow->node->SetActive(icon->sprite != nullptr);
    BaseMenuUI::FindGameObject(&box, "Plan")
        ->SetActive(!won.isByteCoins && won.item.itemType == InventoryItemType::Blueprint);
    light->node->SetActive(won.rarity > Common);
    light->color = UISpriteStorage::GetItemRarityBadgeColor(won.rarity, false);
    light->SetAlpha(won.rarity >= Legendary ? 1.0f : 0.5f);
    FindComponent<Image>(&box, "Back")->SetSprite(won.rarity >= Legendary ? "ui/shop/BoxLegendary" : "ui/shop/Box");
    FindComponent<Image>(&box, "Back")->shift = UISpriteStorage::GetItemRaritySlotShift(won.rarity);
    Image* badge = FindComponent<Image>(&box, "Badge");
    badge->sprite = UISpriteStorage::GetItemRarityBadge(won.rarity, false);
    badge->node->SetActive(badge->sprite != nullptr);

    const bool isStackFull =
        !won.isByteCoins && StaticPlayer::playerData->GetCount(won.item) >= ConfigData::maxItemsPerSlot;
    Label *amount = FindComponent<Label>(&box, "Amount"), *name = FindComponent<Label>(&box, "Name");
    amount->SetText(isStackFull ? "<#FF6060>" + Text("STACK_FULL") + "</color>" : std::to_string(won.amount));
    amount->node->SetActive(isStackFull || won.amount > 0);
    name->SetText(NameOf(won));
    name->node->SetActive(true);
}

void OpenItemPackUI::ShowButtons() {
    // Once all boxes are open, the instructions are no longer needed, and the tutorial's bot can speak in their place.
    const bool hasTask = !request->look.isOpen && request->look.title.empty();
    FindGameObject("HeaderText")->SetActive(!hasTask || !IsAllOpen());
    const bool buysAgain = IsAllOpen() && !request->packToBuyAgain.empty() && Tutorial::IsCompleted();
    FindGameObject("CloseButton")->SetActive(IsAllOpen());
    FindGameObject("RebuyButton")->SetActive(buysAgain);
    FindGameObject("CloseButton")->rectangle->SetAnchoredPosition({buysAgain ? -250.0f : 0.0f, 36});
    if (!buysAgain) return;
    SetLabel("RebuyButton/Text", Text("NEW_FOR_X", {TextManager::SeparateThousandsWithSpaces(request->price)}));
    const bool canPay = StaticPlayer::playerData->DoesPlayerHaveEnoughFor(request->price);  // otherwise it offers gems
    FindGameObject("RebuyButton")->rectangle->alpha = canPay ? 1 : 0.6f;
}
