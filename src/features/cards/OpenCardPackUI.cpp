// A pack of cards, or a wrapped card back: a tap or a swipe tears it open while the server determines its contents. The
// cards come out one by one, and are shown side by side at the end.
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Layouts.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardView.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

namespace {
InventoryKey wantedPack;  // opened when the screen is shown next

struct PackLook {
    const char *picture, *label;
};
PackLook LookOf(BlockType item) {
    using enum CardPackType;
    switch (CardConfigData::GetCardPackTypeByBlockType(item)) {
        case Starter: return {"Starter", "CARD_PACK_LABEL_STARTER"};
        case UncommonOne: return {"Rare", "RARITY_UNCOMMON"};
        case RareOne: return {"Rare", "RARITY_RARE"};
        case UltraRareOne: return {"Rare", "RARITY_ULTRARARE"};
        case LegendaryOne: return {"Rare", "RARITY_LEGENDARY"};
        case GoldenLegendaryOne: return {"Golden", "RARITY_LEGENDARY"};
        case Basic: return {"Basic", "CARD_PACK_LABEL_BASIC"};
        default: return {"Back", "CARD_PACK_LABEL_BACK"};
    }
}

class OpenCardPackUI : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("Pack", &OpenCardPackUI::Tear);
        OnPress("NextCard", &OpenCardPackUI::ShowNext);
        OnPress("CloseButton", [this] { Close(); });
        OnPress("AgainButton", &OpenCardPackUI::Prepare);
        FollowBag(*this, [this] { ShowBottom(); });
        ScreenParticles::Play(FindGameObject("Backdrop"), "CardStarfall");
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        item = wantedPack;
        Prepare();
    }
    void HardwareBackButtonPressed() override {  // not while it opens, nor before everything has been shown
        if (state == Waiting || state == AllShown) Press([this] { Close(); });
    }
    void OnMisclick() override {}
    void Update() override;
    void TakeAnswer(const PackContent& answer);

private:
    enum State : std::uint8_t { Waiting, Opening, Revealing, AllShown };
    static constexpr float timeOut = 10, hesitation = 2, swipe = 200, tearing = 0.3f, opening = 0.2f;

    float ScaleForScreen() const override {  // it fills the screen
        const Vector2 size = node->rectangle->Size(), screen = Window::Size();
        return std::min({globalScaleFactor(), screen.x / size.x, screen.y / size.y});
    }
    void Prepare();
    void Tear();
    void Reveal();
    void ShowNext();
    void PumpPack();
    void LetGo(const CardFace& face);
    void ShowAll();
    void ShowBottom();
    void HelpWhoHesitates();
    CardFace FaceOf(int index) const;
    int Count() const { return content.back ? 1 : int(content.cards.size()); }

    InventoryKey item;
    State state = Waiting;
    PackContent content;
    bool isTorn = false;
    int next = 0;  // the next card to come out
    int owed = 0;  // answers still due from the server; only the last one is for this pack
    double asked = 0;
    float swiped = 0;
    Tween packPumps, packSinks;
    static constexpr Vector2 packPlace{0, 60};
};
const ScreenMaker<OpenCardPackUI> ENTRY{Screen::OpenCardPackUI};

void OpenCardPackUI::Prepare() {
    state = Waiting;
    content = {};
    isTorn = false;
    next = 0;
    swiped = 0;
    const auto [picture, label] = LookOf(item.blockType);
    FindComponent<Image>("Pack/Body")->SetSprite(std::string("ui/cards/Pack") + picture);
    Image* top = FindComponent<Image>("Pack/Top");
    top->SetSprite(std::string("ui/cards/PackTop") + picture);
    top->node->rectangle->alpha = 1;
    top->node->rectangle->SetAnchoredPosition({});
    top->node->SetLocalRotation(0);
    SetLabel("Pack/Label", Text(label));
    Node* pack = FindGameObject("Pack");
    pack->SetActive(true);
    packPumps.Drop();
    packSinks.Drop();
    pack->rectangle->SetAnchoredPosition(packPlace);
    pack->SetLocalScale({0.01f, 0.01f});
    Tweens::Scale(pack, {1, 1}, 0.3f).With(Ease::BackOut);
    FindGameObject("Rays")->SetLocalScale({1, 1});
    for (const char* piece : {"Card", "LastCard", "NextCard", "Cards", "Counter"})
        FindGameObject(piece)->SetActive(false);
    SetLabel("Hint", Text("CARD_PACK_HINT"));
    HelpWhoHesitates();
    ShowBottom();
}

void OpenCardPackUI::HelpWhoHesitates() {
    Node* place = FindGameObject("TapHere");  // on the pack, and on the first card
    place->SetActive(true);
    Tutorial::PointAt(place, hesitation);
}

// The player can leave before it is opened, and once everything has been shown.
void OpenCardPackUI::ShowBottom() {
    const int left = StaticPlayer::playerData->GetCount(item);
    const bool isResting = state == Waiting || state == AllShown, opensAgain = state == AllShown && left > 0;
    FindGameObject("CloseButton")->SetActive(isResting);
    FindGameObject("AgainButton")->SetActive(opensAgain);
    FindGameObject("CloseButton")->rectangle->SetAnchoredPosition({opensAgain ? -250.0f : 0.0f, 36});
    FindGameObject("Hint")->SetActive(state == Waiting);
    FindGameObject("Left")->SetActive(isResting && left > 0);
    ItemPictures::Set(FindComponent<Image>("Left/Icon"), item);
    SetLabel("Left/Text", "x " + std::to_string(left));
}

void OpenCardPackUI::Update() {
    PopupMenuUI::Update();
    if (state == Waiting && tweenState == MenuTweenState::Visible) {
        FindGameObject("Pack/Body")
            ->SetLocalScale({1, 1 + 0.015f * float(std::sin(Clock::time * std::numbers::pi * 2 / 1.2))});
        const auto& touches = Input::Touches();
        const bool isOne = touches.size() == 1 && touches[0].phase != Input::Phase::Ended;
        swiped = isOne ? swiped + touches[0].moved.x : 0;
        if (std::abs(swiped) > swipe * visibleScale) Tear();
    }
    if (state != Opening || Clock::time - asked < timeOut) return;
    AudioManager::Play(SoundType::TradeWarning);
    state = Waiting;
    Close();
    InfoPopupUI::Say(Text("ERROR"), Text("JOINFAIL_TIMEOUT"));
}

void OpenCardPackUI::Tear() {
    if (state != Waiting) return;
    state = Opening;
    asked = Clock::time;
    owed++;
    if (CardConfigData::GetCardPackTypeByBlockType(item.blockType) == CardPackType::None)
        OutgoingMessages::ConsumeCardBackItem(item);
    else
        OutgoingMessages::OpenCardPack(item);
    AudioManager::Play(SoundType::CardPackOpen);
    FindGameObject("TapHere")->SetActive(false);
    ShowBottom();
    Node* top = FindGameObject("Pack/Top");
    Tweens::AnchoredPosition(top->rectangle, {500, 220}, tearing).With(Ease::SineInOut);
    Tweens::Rotation(top, -80, tearing);
    Tweens::Scale(FindGameObject("Rays"), {0.01f, 0.01f}, tearing + opening);
    Tweens::Alpha(top->rectangle, 0, tearing).WhenDone(this, [this] {
        isTorn = true;
        Reveal();
    });
}

void OpenCardPackUI::TakeAnswer(const PackContent& answer) {
    if (owed == 0 || --owed > 0 || state != Opening) return;  // for a pack that has been given up
    if (answer.IsEmpty()) {
        state = Waiting;
        return Close();
    }
    content = answer;
    Reveal();
}

void OpenCardPackUI::Reveal() {
    if (state != Opening || !isTorn || content.IsEmpty()) return;
    state = Revealing;
    FindGameObject("NextCard")->SetActive(true);
    FindGameObject("Counter")->SetActive(Count() > 1);
    ShowNext();
}

CardFace OpenCardPackUI::FaceOf(int index) const {
    const PlayerData& me = *StaticPlayer::playerData;
    if (content.back) return {.back = *content.back, .isLarge = true, .isNamed = true};
    const CollectionCardData& card = content.cards[std::size_t(index)];
    return {.card = card,
            .back = me.selectedCardBack,
            .isLarge = true,
            .isNew = me.GetPlayerCardAmount(card) <= card.count,
            .copies = card.count};
}

void OpenCardPackUI::ShowNext() {
    if (state != Revealing) return;
    if (next == Count()) return ShowAll();
    const bool isFirst = next == 0;
    const CardFace face = FaceOf(next++);
    FindGameObject("TapHere")->SetActive(false);
    if (isFirst) HelpWhoHesitates();
    PumpPack();
    CardView* card = FindComponent<CardView>("Card");
    if (!isFirst) LetGo(card->Face());
    card->node->SetActive(true);
    card->Show(face);
    card->node->SetLocalScale({0.01f, 0.64f});  // it turns as it appears
    card->node->rectangle->SetAnchoredPosition({0, 10});
    Tweens::AnchoredPosition(card->node->rectangle, {0, 60}, 0.3f).With(Ease::SineInOut);
    Tweens::Scale(card->node, {1, 1}, 0.3f).With(Ease::SineInOut);
    const bool isGolden = face.card.variant == CardVariant::Golden;
    const CardRarity rarity = CardConfigData::GetCardConfig(face.card.cardType).cardRarity;
    if (isGolden || content.back)
        AudioManager::Play(SoundType::CardPackCardRevealGold);
    else
        AudioManager::Play(SoundType::CardPackCardReveal, rarity);
    if (!content.back)
        ScreenParticles::Play(card->node, isGolden || rarity >= CardRarity::Legendary ? "LevelReached"
                                          : rarity >= CardRarity::Rare                ? "PrizeClaimed"
                                                                                      : "CardLanding");
    SetLabel("Counter", fmt::format("{}/{}", next, Count()));
}

// Each card comes out with a jolt; after the last one the empty pack sinks out of sight.
void OpenCardPackUI::PumpPack() {
    constexpr float pump = 0.25f, pause = 0.5f, sinking = 1;
    Node* pack = FindGameObject("Pack");
    packPumps.Drop();
    pack->SetLocalScale({1, 1});
    packPumps = Tweens::Scale(pack, {1.1f, 1.1f}, pump).With(Ease::SineInOut).PingPong();
    ScreenParticles::Play(FindGameObject("Pack/Top"), "CardLeague");
    if (next == Count())
        packSinks = Tweens::AnchoredPosition(pack->rectangle, packPlace - Vector2{0, 2000}, sinking).Delay(pause);
}

void OpenCardPackUI::LetGo(const CardFace& face) {
    auto* last = FindComponent<CardView>("LastCard");
    last->Show(face);
    last->node->SetActive(true);
    last->node->rectangle->alpha = 1;
    Tweens::Alpha(last->node->rectangle, 0, 0.3f).With(Ease::Linear);
}

void OpenCardPackUI::ShowAll() {
    state = AllShown;
    for (const char* piece : {"Pack", "Card", "LastCard", "NextCard", "Counter", "TapHere"})
        FindGameObject(piece)->SetActive(false);
    Node* cards = FindGameObject("Cards");
    cards->SetActive(true);
    cards->rectangle->alpha = 0;
    Tweens::Alpha(cards->rectangle, 1, 0.3f).With(Ease::Linear);
    RowsOf("Cards/Card").Show(Count(), [this](Node& card, int i) {
        FindComponent<CardView>(&card, "")->Show(FaceOf(i));
    });
    ShowBottom();
}

// -------------------------------------------------------------------------------------------------- from the inventory

bool IsPack(BlockType type) { return CardConfigData::GetCardPackTypeByBlockType(type) != CardPackType::None; }
void OpenPack(BlockType type) {
    CollectionCardData problem;
    const CardPackType pack = CardConfigData::GetCardPackTypeByBlockType(type);
    if (!StaticPlayer::playerData->DoesCardCollectionHaveRoomForPack(pack, problem))
        return TellWhyNot("NO_ROOM", Text("CARD_PACK_NO_ROOM_SPECIFIC", {CardPanel::NameOf(problem)}));
    CardPacks::Open(type);
}
void OpenBack(BlockType type) {
    if (StaticPlayer::playerData->HasUnlockedCardBack(CardConfigData::GetCardBackTypeByBlockType(type)))
        return TellWhyNot("OOPS", Text("CARD_BACK_CANT_ADD_ALREADY"));
    CardPacks::Open(type);
}

bool IsCardItem(BlockType type) {
    return CardConfigData::GetCollectionCardDataFromInventoryBlockType(type).cardType != Card::None;
}
void MoveIntoCollection(BlockType type) {
    CardPanel::PutIn(CardConfigData::GetCollectionCardDataFromInventoryBlockType(type));
}
const ItemUse USES[]{{.fits = IsPack, .act = OpenPack, .asksFirst = false},
                     {.fits = CardConfigData::IsBlockCardBackConsumableItem, .act = OpenBack, .asksFirst = false},
                     {.fits = IsCardItem, .act = MoveIntoCollection, .asksFirst = false}};
}  // namespace

void CardPacks::Open(BlockType type) {
    wantedPack = InventoryKey(type);
    ControllerHelper::rootUI->Open(Screen::OpenCardPackUI);
}
BlockType CardPacks::Opened() { return wantedPack.blockType; }
void CardPacks::Answered(const PackContent& content) {
    if (auto* screen = MadeScreen<OpenCardPackUI>()) screen->TakeAnswer(content);
}
