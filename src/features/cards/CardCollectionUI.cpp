#include <span>

#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/widgets/Progressbar.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "features/cards/CardCollectionScreen.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardView.h"
#include "features/cards/DeckList.h"
#include "features/cards/RankNames.h"
#include "features/help/Help.h"
#include "features/shop/Shop.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
using View = CardCollectionScreen::View;
const ScreenMaker<CardCollectionScreen> ENTRY{Screen::CardCollectionUI};

constexpr int cardsPerPage = 12, backs = 3;

// The parts of the screen, with the views that show them.
struct Piece {
    const char* path;
    std::initializer_list<View> views;
};
const Piece pieces[] = {
    {"Album", {View::OwnedCards, View::Crafting, View::CardBacks, View::BuildDeckBasic, View::BuildDeckAdvanced}},
    {"Album/TabOwned", {View::OwnedCards, View::Crafting, View::CardBacks}},
    {"Album/TabCrafting", {View::OwnedCards, View::Crafting, View::CardBacks}},
    {"Album/TabBacks", {View::OwnedCards, View::Crafting, View::CardBacks}},
    {"Album/Available", {View::BuildDeckBasic, View::BuildDeckAdvanced}},
    {"Album/Kinds", {View::OwnedCards, View::Crafting, View::BuildDeckAdvanced}},
    {"Album/Rarities", {View::OwnedCards, View::Crafting, View::BuildDeckBasic, View::BuildDeckAdvanced}},
    {"Album/Golden", {View::Crafting}},
    {"Home", {View::OwnedCards, View::Crafting, View::CardBacks}},
    {"Deck", {View::BuildDeckBasic, View::BuildDeckAdvanced}},
    {"Season", {View::Tournament}},
    {"Search", {View::Matchmaking}},
};
constexpr std::pair<View, const char*> tabs[] = {
    {View::OwnedCards, "Album/TabOwned"}, {View::Crafting, "Album/TabCrafting"}, {View::CardBacks, "Album/TabBacks"}};

constexpr const char *kinds[] = {"CARD_CHARACTER", "CARD_ACTION", "CARD_EFFECT"},
                     *rarities[] = {"RARITY_COMMON", "RARITY_UNCOMMON", "RARITY_RARE", "RARITY_ULTRARARE",
                                    "RARITY_LEGENDARY"};

constexpr ConfigData::DeckLimits SizeOf(CardDeckType deck) {
    return deck == CardDeckType::Basic ? ConfigData::basicDeck : ConfigData::advancedDeck;
}
const std::vector<CollectionCardData>& CardsOfDeck(CardDeckType deck) {
    const PlayerData& me = *StaticPlayer::playerData;
    return deck == CardDeckType::Basic ? me.basicDeck : me.advancedDeck;
}
int CountOf(CardDeckType deck) {
    int count = 0;
    for (const CollectionCardData& card : CardsOfDeck(deck)) count += card.count;
    return count;
}
bool IsReady(CardDeckType deck) {
    const PlayerData& me = *StaticPlayer::playerData;
    return me.IsCardDeckComplete(deck) && me.GetCardDeckValue(deck) <= SizeOf(deck).power;
}
std::string Marked(const std::string& text, bool isWrong) { return isWrong ? "<#D0402A>" + text + "</color>" : text; }
}  // namespace

CardCollectionScreen* CardCollectionScreen::Current() { return MadeScreen<CardCollectionScreen>(); }

void CardCollectionScreen::FindOwnComponents() {
    OnPress("CloseButton", &CardCollectionScreen::GoBack);
    for (const auto& [tab, path] : tabs) OnPress(path, [this, tab = tab] { Show(tab); });
    OnPress("Album/Previous", [this] { Turn(-1); });
    OnPress("Album/Next", [this] { Turn(1); });
    OnPress("Album/None/Shop", [] { Shop::Open("Cards"); });
    OnPress("Home/Basic", [this] { Show(View::BuildDeckBasic); });
    OnPress("Home/Advanced", [this] { Show(View::BuildDeckAdvanced); });
    OnPress("Home/Basic/Play", [this] { Play(MultiplayerMinigameType::CardGameBasic); });
    OnPress("Home/Advanced/Play", [this] { Play(MultiplayerMinigameType::CardGameAdvanced); });
    OnPress("Home/Season", [this] { Show(View::Tournament); });
    OnPress("Home/Rank", [] { ControllerHelper::rootUI->Open(Screen::CardRanksUI); });
    OnPress("Home/Dust", [this] { ShowOverUI::Name(*FindGameObject("Home/Dust"), Text("CARD_DUST")); });
    OnPress("Deck/Done", &CardCollectionScreen::LeaveDeck);
    OnPress("Home/Help", [] { HelpPopupUI::Show("CardGame"); });
    FindComponent<DeckList>("Deck/List")->tapped.Add(this, [this](CollectionCardData card) { OpenDeckCard(card); });
    BindFilters();
    BindSeason();
    CardAlbum::changed.Add(this, [this](const CardNews&) {
        if (node->IsActive()) ShowCards();
    });
}

void CardCollectionScreen::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    filter = {};
    OnSwitch("Album/Golden/Switch", filter.isGolden, [this] { ShowCards(); });
    view = View::Matchmaking;  // so that Show() doesn't take the new view for the current one
    Show(std::exchange(viewOnOpen, View::OwnedCards));
}

// Each kind and rarity has its own switch; the last one that is on can't be switched off.
void CardCollectionScreen::BindFilters() {
    const auto bind = [this](std::string path, std::span<bool> hidden, std::size_t index, const char* name) {
        OnPress(path, [this, path, hidden, index, name] {
            ShowOverUI::Name(*FindGameObject(path), Text(name));
            if (!hidden[index] && std::ranges::count(hidden, false) == 1) return;
            hidden[index] = !hidden[index];
            ShowCards();
        });
    };
    for (std::size_t i = 0; i < filter.hiddenKinds.size(); i++)
        bind(fmt::format("Album/Kinds/Kind{}", i), filter.hiddenKinds, i, kinds[i]);
    for (std::size_t i = 0; i < filter.hiddenRarities.size(); i++)
        bind(fmt::format("Album/Rarities/Rarity{}", i), filter.hiddenRarities, i, rarities[i]);
}

// Cancels a search, leaves a deck, or closes the screen.
void CardCollectionScreen::GoBack() {
    if (view == View::Matchmaking) return CancelSearch();
    if (IsDeckView()) return LeaveDeck();
    Close();
}
void CardCollectionScreen::HardwareBackButtonPressed() {
    Press([this] { GoBack(); });
}

void CardCollectionScreen::Show(View newView) {
    if (newView == view) return;
    const bool wasDeck = IsDeckView();
    view = newView;
    const View behind = view == View::Matchmaking ? searchedFrom : view;  // a search covers the view it began in
    for (const Piece& piece : pieces)
        FindGameObject(piece.path)->SetActive(std::ranges::any_of(piece.views, [&](View each) {
            return each == view || each == behind;
        }));
    for (const auto& [tab, path] : tabs)
        FindComponent<Image>(path)->SetSprite(tab == behind ? "ui/tab-chosen" : "ui/tab");
    if (IsDeckView()) {
        MetriskAnalytics::TrackCardGameDeckEdit(view == View::BuildDeckBasic ? "BuildDeckBasic" : "BuildDeckAdvanced");
        FindComponent<DeckList>("Deck/List")->Show(CardsOfDeck(Deck()));
        FindComponent<ScrollView>("Deck/List")->ShowTop();
    }
    if (wasDeck || IsDeckView()) page = 0;
    ShowCards();
}

void CardCollectionScreen::ShadeFilters() {
    const auto shade = [this](const std::string& path, bool isHidden) {
        FindGameObject(path)->rectangle->alpha = isHidden ? 0.3f : 1;
    };
    for (std::size_t i = 0; i < filter.hiddenKinds.size(); i++)
        shade(fmt::format("Album/Kinds/Kind{}", i), filter.hiddenKinds[i]);
    for (std::size_t i = 0; i < filter.hiddenRarities.size(); i++)
        shade(fmt::format("Album/Rarities/Rarity{}", i), filter.hiddenRarities[i]);
}

// What the album shows at that index; places past the end are empty.
CardFace CardCollectionScreen::FaceAt(int index) const {
    const PlayerData& me = *StaticPlayer::playerData;
    const bool showsBacks = view == View::CardBacks;
    if (index >= (showsBacks ? backs : int(cards.size()))) return {.isPlace = true};
    if (showsBacks) {
        const auto back = CardBacks(index);
        return {.back = back, .isGray = !me.HasUnlockedCardBack(back), .isNamed = true};
    }
    const CollectionCardData& card = cards[std::size_t(index)];
    const int held = me.GetPlayerCardAmount(card);
    CardFace face{.card = card,
                  .back = me.selectedCardBack,
                  .isGray = held == 0,
                  .isNamed = true,
                  .showsCost = true,
                  .copies = held};
    if (IsDeckView() && !me.DoesDeckHaveRoomForCardCopies(card, Deck()))
        face.note = fmt::format("{}: {}", Text("CARD_GAME_DECK_LIMIT"), CardUse::mostCopiesInDeck);
    else if (IsDeckView() && !me.CanPlayerAddAnotherCardCopyToDeck(card, Deck()))
        face.note = Text("CARD_GAME_DECK_LIMIT_ALREADY");
    return face;
}

void CardCollectionScreen::ShowCards() {
    if (view == View::Tournament || view == View::Matchmaking) return ShowSeason();
    const PlayerData& me = *StaticPlayer::playerData;
    filter.view = view;
    const bool showsBacks = view == View::CardBacks;
    CardFilter shownFilter = filter;
    if (view == View::BuildDeckBasic) shownFilter.hiddenKinds = {};  // this deck has only one kind
    ShadeFilters();
    cards = showsBacks ? std::vector<CollectionCardData>() : ListCards(me, shownFilter);
    const int count = showsBacks ? backs : int(cards.size()),
              pages = std::max((count + cardsPerPage - 1) / cardsPerPage, 1);
    page = std::min(page, pages - 1);
    const int first = page * cardsPerPage;
    RowsOf("Album/Cards/Card").Show(count == 0 ? 0 : cardsPerPage, [&](Node& row, int i) {
        const int index = first + i;
        const CardFace face = FaceAt(index);
        const bool isChosenBack = showsBacks && !face.isPlace && face.back == me.selectedCardBack;
        auto* card = row.GetComponent<CardView>();
        card->glow = isChosenBack ? Color{1, 0.85f, 0.3f} : Color::clear;
        card->Show(face);
        card->SetAlpha(face.isPlace ? 0.4f : 1);
        Rows::OnPress(row, "", [this, index] { OpenCard(index); })->interactable = index < count;
    });
    SetLabel("Album/None", Text("CARDS_NONE"))->node->SetActive(count == 0);
    SetLabel("Album/Page", fmt::format("{}/{}", page + 1, pages));
    for (const char* piece : {"Album/Previous", "Album/Next", "Album/Page"})
        FindGameObject(piece)->SetActive(pages > 1);
    ShowDecks();
}

void CardCollectionScreen::ShowDecks() {
    const PlayerData& me = *StaticPlayer::playerData;
    if (IsDeckView()) {
        const ConfigData::DeckLimits size = SizeOf(Deck());
        const int count = CountOf(Deck()), power = me.GetCardDeckValue(Deck());
        SetLabel("Deck/Title", Text(view == View::BuildDeckBasic ? "CARD_DECK_BASIC" : "CARD_DECK_ADVANCED"));
        SetLabel("Deck/Count", Marked(Text("X_CARDS", {fmt::format("{}/{}", count, size.cards)}), count != size.cards));
        SetLabel("Deck/Power",
                 Marked(Text("CARD_POWER") + fmt::format(": {}/{}", power, size.power), power > size.power));
        FindComponent<Progressbar>("Deck/Load")->SetProgress(std::min(float(power) / float(size.power), 1.0f));
        FindComponent<Image>("Deck/Mark")->SetSprite(IsReady(Deck()) ? "ui/misc/CardTrue" : "ui/misc/CardFalse");
        return FindComponent<DeckList>("Deck/List")->MoveTo(CardsOfDeck(Deck()));
    }
    for (const auto& [deck, path] :
         {std::pair(CardDeckType::Basic, "Home/Basic"), std::pair(CardDeckType::Advanced, "Home/Advanced")}) {
        Node* button = FindGameObject(path);
        FindComponent<Image>(button, "Mark")->SetSprite(IsReady(deck) ? "ui/misc/CardTrue" : "ui/misc/CardFalse");
        FindComponent<Label>(button, "Count")->SetText(fmt::format("{}/{}", CountOf(deck), SizeOf(deck).cards));
        FindGameObject(button, "Play")->SetActive(IsReady(deck));
    }
    SetLabel("Home/Dust/Text", TextManager::SeparateThousandsWithSpaces(me.cardDustAmount));
    const CardRank rank = CardSeasonData::GetCardPlayerRankFromScore(me.cardGameSkillLevel);
    FindComponent<Image>("Home/Rank/Crest")->sprite = CardSprites::GetPlayerRankSprite(rank.rank);
    SetLabel("Home/Rank/Text", NameOfCardRank(rank));
    const CardRank nextRank = rank.rank == PlayerRanks::Legend ? CardRank{rank.rank, rank.tier + 1}
                                                               : CardRank{PlayerRanks(int(rank.rank) + 1), 0};
    const int from = CardSeasonData::GetCardPlayerRankMinScore(rank),
              to = CardSeasonData::GetCardPlayerRankMinScore(nextRank);
    FindComponent<Progressbar>("Home/Rank/Progress")
        ->SetProgress(float(me.cardGameSkillLevel - from) / float(to - from));
    SetLabel("Home/Rank/Progress/Text", fmt::format("{}/{}", me.cardGameSkillLevel, to));
    ShowOwnLeague();
}

void CardCollectionScreen::FlyIntoDeck(const CardView& card) {
    constexpr float flight = 0.5f, shrunk = 0.1f;
    const Rect from = card.GetRectangle()->OnScreen();
    Node* flying = CreatePiece("FlyingCard", RootUI::GetParentForMenus(), CardView::size);
    auto* view = flying->AddComponent<CardView>();
    view->isTouchTarget = false;
    view->Show({.card = card.Face().card});
    const float scale = from.height / flying->rectangle->OnScreen().height;
    flying->SetLocalScale({scale, scale});
    flying->SetPosition(from.Center());
    auto* deck = FindComponent<DeckList>("Deck/List");
    Tweens::Position(flying, deck->PlaceOf(card.Face().card), flight).With(Ease::SineInOut);
    Tweens::Scale(flying, {scale * shrunk, scale * shrunk}, flight).WhenDone(view, [flying] {
        Destroy(flying);
        AudioManager::Play(SoundType::CardCollectionAddToDeck);
    });
    deck->Wait(flight);
    AudioManager::Play(SoundType::CardCollectionMoveToDeck);
}

void CardCollectionScreen::Turn(int pages) {
    const int count = std::max((int(cards.size()) + cardsPerPage - 1) / cardsPerPage, 1);
    page = (page + pages + count) % count;
    ShowCards();
}

void CardCollectionScreen::OpenCard(int index) {
    CardPanel panel{.filter = filter};
    if (view == View::CardBacks)
        panel.back = CardBacks(index);
    else if (index < int(cards.size()))
        panel.card = cards[std::size_t(index)];
    else
        return;
    if (IsDeckView()) panel.deed = CardPanel::AddToDeck, panel.deck = Deck();
    CardPanel::Open(panel, veilLayer + 1);
}
void CardCollectionScreen::OpenDeckCard(CollectionCardData card) {
    if (IsDeckView()) CardPanel::Open({.card = card, .deed = CardPanel::RemoveFromDeck, .deck = Deck()}, veilLayer + 1);
}

void CardCollectionScreen::LeaveDeck() {
    const ConfigData::DeckLimits size = SizeOf(Deck());
    const int count = CountOf(Deck()), power = StaticPlayer::playerData->GetCardDeckValue(Deck());
    if (count == 0 || IsReady(Deck())) return Show(View::OwnedCards);  // nothing to warn about
    const std::string body = count < size.cards ? Text("CARD_DECK_NOT_READY_BODY", {std::to_string(size.cards - count)})
                             : count > size.cards
                                 ? Text("CARD_DECK_TOO_MANY_BODY", {std::to_string(count - size.cards)})
                                 : Text("CARD_DECK_POWER_EXCEEDED", {std::to_string(power - size.power)});
    Ask({.topic = Text("CARD_DECK_NOT_READY_HEADER"),
         .body = body,
         .yes = Text("LEAVE"),
         .onYes = [this] { Show(View::OwnedCards); },
         .look = Question::Look::WithIcon,
         .icon = Sprites::Find("ui/misc/CardFalse"),
         .analyticsKey = "CARD_DECK_NOT_READY_BODY"});
}

// -------------------------------------------------------------------------------------------------- for other features

void CardCollectionUI::SetCardCollectionUIValues(CollectionView view, int blackVeilLayer) {
    CardCollectionScreen::viewOnOpen = view;
    CardCollectionScreen::veilLayer = blackVeilLayer;
}
void CardCollectionUI::DustGained() { CardAlbum::changed.Call({}); }
