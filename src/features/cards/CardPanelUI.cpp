#include <cmath>

#include "base/EnumNames.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardCollectionScreen.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardView.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/player/PlayerData.h"
#include "model/requests/CardRequests.h"

namespace {
using Here::Me;
CardPanel wantedPanel;  // shown when the panel opens next
int wantedLayer = 1;

CollectionCardData One(CollectionCardData card) {
    card.count = 1;
    return card;
}
std::string Amount(int number) { return TextManager::SeparateThousandsWithSpaces(number); }

class CardPanelUI : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("CloseButton", [this] { Close(); });
        OnPress("Previous", [this] { Turn(-1); });
        OnPress("Next", [this] { Turn(1); });
        OnPress("Craft", &CardPanelUI::Craft);
        OnPress("Dust", &CardPanelUI::Dust);
        OnPress("Extract", &CardPanelUI::Extract);
        OnPress("Deck", &CardPanelUI::ChangeDeck);
        OnPress("Select", &CardPanelUI::SelectBack);
        OnPress("DustAmount", [this] { ShowOverUI::Name(*FindGameObject("DustAmount"), Text("CARD_DUST")); });
        rest = FindGameObject("Card")->rectangle->AnchoredPosition();
        CardAlbum::changed.Add(this, [this](const CardNews& news) { Hear(news); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        shown = wantedPanel;
        waitsUntil = 0;
        EndChange();
        Refresh();
    }
    int GetBlackVeilLayer() const override { return wantedLayer; }

private:
    // An answer that never arrives mustn't lock the panel forever.
    static constexpr double longestWait = 10;
    bool IsWaiting() const { return Clock::unscaledTime < waitsUntil; }
    void Wait() {
        waitsUntil = Clock::unscaledTime + longestWait;
        Refresh();
    }
    void Hear(const CardNews& news) {
        if (!node->IsActive()) return;
        if (news.what != CardNews::Other) waitsUntil = 0;
        const bool isShown = One(news.card) == One(shown.card);  // otherwise the player has moved on to another one
        if (news.isDone && isShown && news.what == CardNews::Deck) {
            CardCollectionScreen* album = CardCollectionScreen::Current();
            if (shown.deed == CardPanel::RemoveFromDeck)
                AudioManager::Play(SoundType::CardCollectionRemoveFromDeck);
            else if (shown.deed == CardPanel::AddToDeck && album)
                album->FlyIntoDeck(*FindComponent<CardView>("Card"));
            return Close();
        }
        if (news.isDone && isShown && (news.what == CardNews::Crafted || news.what == CardNews::Dusted)) {
            EndChange();
            change = StartRoutine(news.what == CardNews::Crafted ? ComeToBe() : Crumble());
        }
        if (!Routines::IsRunning(change)) Refresh();
    }
    // Animations of changes that the player's record already contains.
    Routine Shake(float seconds);
    Routine ComeToBe();
    Routine Crumble();
    void EndChange();
    void Refresh();
    void ShowCard();
    void OfferForDeck();
    void OfferWork(int held);
    void ShowBack();
    void Offer(const char* button, bool isThere, bool isPossible = true) {
        FindGameObject(button)->SetActive(isThere);
        FindComponent<Button>(button)->interactable = isPossible && !IsWaiting();
    }
    void Turn(int step);
    void Craft();
    void Dust();
    void Extract();
    void ChangeDeck();
    void SelectBack();
    bool CanSpare(const char* refusal) {
        if (CardUse::CanSpare(Me(), shown.card)) return true;
        TellWhyNot("CARD_IN_USE", Text(refusal));
        return false;
    }

    CardPanel shown;
    double waitsUntil = 0;
    RoutineHandle change;
    Tween growth;
    Vector2 rest;  // the card's position without animations
};
const ScreenMaker<CardPanelUI> ENTRY{Screen::CardCollectionCardHighlightUI};

void CardPanelUI::Refresh() {
    for (const char* button : {"Craft", "Dust", "Extract", "Deck", "Select"}) Offer(button, false);
    SetLabel("Note", "");
    SetLabel("DustAmount/Text", Amount(Me().cardDustAmount));
    const bool canTurn = shown.deed == CardPanel::Make;
    FindGameObject("Previous")->SetActive(canTurn);
    FindGameObject("Next")->SetActive(canTurn);
    if (shown.back)
        ShowBack();
    else
        ShowCard();
}

std::string FactsOf(const CollectionCardData& card, int held) {
    const CardConfig& facts = CardConfigData::GetCardConfig(card.cardType);
    const char* side = facts.cardCharacterSide == CardCharacterSide::Hero      ? "CARD_SIDE_HERO"
                       : facts.cardCharacterSide == CardCharacterSide::Villain ? "CARD_SIDE_VILLAIN"
                                                                               : "NONE";
    constexpr const char* rarities[][2] = {{"RARITY_COMMON", "#77707A"},
                                           {"RARITY_UNCOMMON", "#3F8A1E"},
                                           {"RARITY_RARE", "#2C6FC0"},
                                           {"RARITY_ULTRARARE", "#8A3FBF"},
                                           {"RARITY_LEGENDARY", "#C8640E"}};
    const auto& [rarity, color] = rarities[std::clamp(int(facts.cardRarity), 0, 4)];
    return Join({Text("RARITY") + fmt::format(": <{}>{}</color>", color, Text(rarity)),
                 Text("CARD_POWER") + ": " + std::to_string(CardConfigData::GetCardCostValue(card.cardType)),
                 Text("FACTION") + ": " + Text(side),
                 Text("CARD_EDITION") + ": " + TextManager::GetCardEditionText(facts.cardEdition),
                 Text("CARDS_HELD", {std::to_string(held)})},
                "\n");
}

void CardPanelUI::ShowCard() {
    const int held = Me().GetPlayerCardAmount(shown.card);
    FindComponent<CardView>("Card")->Show({.card = shown.card,
                                           .back = Me().selectedCardBack,
                                           .isGray = held == 0,
                                           .isLarge = true,
                                           .copies = shown.deed == CardPanel::RemoveFromDeck ? 1 : held});
    SetLabel("Info", FactsOf(shown.card, held));
    shown.deed == CardPanel::Make ? OfferWork(held) : OfferForDeck();
}

void CardPanelUI::OfferForDeck() {
    const bool adds = shown.deed == CardPanel::AddToDeck;
    CardDeckError error;  // not shown here: the button gives the reason when pressed
    Offer("Deck", true);
    FindComponent<Image>("Deck")->SetSprite(!adds ? "ui/buttons/DeclineButton"
                                            : Me().CanCardBeAddedToDeck(One(shown.card), shown.deck, error)
                                                ? "ui/buttons/GreenButton"
                                                : "ui/buttons/InactiveButton");
    SetLabel("Deck/Text", Text(adds ? "BUTTON_CARD_ADD_DECK" : "BUTTON_CARD_REMOVE_DECK"));
}

// Crafting another one, turning one into dust, or taking it out as an item.
void CardPanelUI::OfferWork(int held) {
    const CollectionCardData& card = shown.card;
    if (CardConfigData::GetCardInventoryBlockType(card) != BlockType::None) {
        Offer("Extract", held > 0);
        return void(SetLabel("Note", Text(held > 0 ? "CARD_EXTRACT_INFO" : "CARD_TRADEABLE_CRAFT_INFO")));
    }
    if (!CardConfigData::GetIsCraftable(card)) return void(SetLabel("Note", Text("CARD_STARTER_INFO")));
    const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(card);
    Offer("Craft", true, Me().cardDustAmount >= cost && held < CardUse::mostCopies);
    Offer("Dust", true, held > 0);
    SetLabel("Craft/Amount", "-" + Amount(cost));
    SetLabel("Dust/Amount", "+" + Amount(CardConfigData::GetVantoraDustAmountFromCard(card)));
}

void CardPanelUI::ShowBack() {
    const CardBacks back = *shown.back;
    const bool isHeld = Me().HasUnlockedCardBack(back);
    FindComponent<CardView>("Card")->Show({.back = back, .isGray = !isHeld, .isLarge = true});
    SetLabel("Info", NameOfCardBack(back) + "\n" + Text("CARD_BACK_INFO_" + ToUpper(NameOf(back))));
    Offer("Select", true, isHeld && Me().selectedCardBack != back);
    if (!isHeld) SetLabel("Note", Text("CARD_BACK_LOCKED"));
}

Routine CardPanelUI::Shake(float seconds) {
    constexpr float speed = 50, width = 6;
    Rectangle* card = FindGameObject("Card")->rectangle;
    for (float time = 0; time < seconds; time += Clock::deltaTime) {
        card->SetAnchoredPosition(rest + Vector2{width * std::sin(speed * time), 0});
        co_await Wait::NextFrame();
    }
    card->SetAnchoredPosition(rest);
}
Routine CardPanelUI::ComeToBe() {
    auto* made = FindComponent<CardView>("Card");
    CardFace face = made->Face();
    face.isGray = true;
    made->Show(face);
    co_await Shake(0.86f);
    Node* card = FindGameObject("Card");
    Refresh();
    AudioManager::Play(SoundType::CardCollectionCraft);
    ScreenParticles::Play(card, "PrizeClaimed");
    card->SetLocalScale({0.5f, 0.5f});
    growth = Tweens::Scale(card, {1, 1}, 0.3f).With(Ease::BackOut);
}
Routine CardPanelUI::Crumble() {
    constexpr float shrinking = 0.2f;
    co_await Shake(0.75f);
    Node* card = FindGameObject("Card");
    AudioManager::Play(SoundType::CardCollectionDust);
    ScreenParticles::Play(card, "CardDust");
    growth = Tweens::Scale(card, {0.01f, 0.01f}, shrinking).With(Ease::Linear);
    co_await Wait::Seconds(shrinking + 0.1f);
    Refresh();
    growth = Tweens::Scale(card, {1, 1}, 0.3f).With(Ease::BackOut);
    Node* total = FindGameObject("DustAmount/Text");
    total->SetLocalScale({1, 1});
    Tweens::Scale(total, {1.25f, 1.25f}, 0.15f).With(Ease::SineInOut).PingPong();
}
void CardPanelUI::EndChange() {
    StopRoutine(change);
    growth.Drop();
    Node* card = FindGameObject("Card");
    card->rectangle->SetAnchoredPosition(rest);
    card->SetLocalScale({1, 1});
}

void CardPanelUI::Turn(int step) {
    EndChange();
    if (shown.back)
        shown.back = CardBacks((int(*shown.back) + step + 3) % 3);
    else if (const auto next = NextCard(ListCards(Me(), shown.filter), shown.card, step); next.cardType != Card::None)
        shown.card = next;
    Refresh();
}

void CardPanelUI::Craft() {
    const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(shown.card);
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("CARD_CRAFT_CONFIRMATION", {CardPanel::NameOf(shown.card), Amount(cost)}),
         .yes = Text("BUTTON_CARD_CREATE"),
         .pays = true,
         .onYes =
             [this, card = shown.card] {
                 OutgoingMessages::SendCardCreateMessage(card, 1);
                 Wait();
             },
         .analyticsKey = "CARD_CRAFT_CONFIRMATION"});
}
void CardPanelUI::Dust() {
    if (!CanSpare("CARD_CANT_DISENCHANT_DECK")) return;
    const int gain = CardConfigData::GetVantoraDustAmountFromCard(shown.card);
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("CARD_DISENCHANT_CONFIRMATION", {CardPanel::NameOf(shown.card), Amount(gain)}),
         .yes = Text("BUTTON_CARD_DISENCHANT"),
         .destroys = true,
         .onYes =
             [this, card = shown.card] {
                 OutgoingMessages::SendCardDustMessage(card, 1);
                 Wait();
             },
         .analyticsKey = "CARD_DISENCHANT_CONFIRMATION"});
}
void CardPanelUI::Extract() {
    if (CanSpare("CARD_CANT_EXTRACT_DECK")) CardPanel::TakeOut(shown.card);
}

void CardPanelUI::ChangeDeck() {
    const CollectionCardData card = One(shown.card);
    if (shown.deed == CardPanel::RemoveFromDeck) {
        OutgoingMessages::SendCardRemoveFromDeckMessage(card, shown.deck);
        return Wait();
    }
    if (CardDeckError error; !Me().CanCardBeAddedToDeck(card, shown.deck, error)) {
        const std::string reason = error == CardDeckError::DeckFull ? Text("CARD_DECK_FULL")
                                   : error == CardDeckError::TooManyCopies
                                       ? Text("CARD_CANT_ADD_MORE", {std::to_string(CardUse::mostCopiesInDeck)})
                                   : error == CardDeckError::NotInCollection ? Text("CARD_CANT_ADD_ALREADY")
                                   : error == CardDeckError::TooPowerful     ? Text("CARD_CANT_ADD_POWER")
                                                                             : Text("CARD_CANT_ADD_KIND");
        return void(SetLabel("Note", reason));
    }
    OutgoingMessages::SendCardAddToDeckMessage(card, shown.deck);
    Wait();
}

void CardPanelUI::SelectBack() {
    if (Me().SelectCardBack(*shown.back)) OutgoingMessages::SendCardBackSelectMessage(*shown.back);
    CardAlbum::changed.Call({CardNews::Back, true, {}});
    Close();
}
}  // namespace

std::string CardPanel::NameOf(const CollectionCardData& card) {
    return CardConfigData::GetCardConfig(card.cardType).cardName +
           (card.variant == CardVariant::Golden ? " (" + Text("CARD_VARIANT_GOLDEN") + ")" : "");
}
void CardPanel::Open(CardPanel panel, int veilLayer) {
    wantedPanel = std::move(panel);
    wantedLayer = veilLayer;
    ControllerHelper::rootUI->Open(Screen::CardCollectionCardHighlightUI);
}
