// The season in the card collection: the standings, the player's league, battle hours, and the search for an opponent.
#include "base/Settings.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "features/cards/CardCollectionScreen.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Challenges.h"
#include "features/cards/RankNames.h"
#include "features/characters/Characters.h"
#include "features/help/Help.h"
#include "model/config/Device.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"
#include "model/transport/BrindleTime.h"

using namespace CardSeasonData;
using namespace MultiplayerMinigameUtility;

namespace {
constexpr double standingsAge = 15;  // seconds until they are requested again

const PlayerData& Self() { return *StaticPlayer::playerData; }
bool HasPrizesWaiting() {
    const std::int64_t own = Self().cardSeasonStartTimestamp;
    return own > 0 && own != GetCurrentSeasonStartTimeTicks();
}
// The season whose standings are shown: the one with unclaimed prizes, otherwise the current or the last one.
std::int64_t SeasonOfInterest() {
    if (HasPrizesWaiting()) return Self().cardSeasonStartTimestamp;
    const std::int64_t current = GetCurrentSeasonStartTimeTicks();
    return current != 0 ? current : GetLastSeasonStart(BrindleTime::Get()).ticks;
}
std::string Until(DateTime time) { return TextManager::ParseTimespan(time - BrindleTime::Get()); }
std::string TimeOfSeason() {
    const DateTime now = BrindleTime::Get(), season = GetSeasonStart(now);
    return season != DateTime() ? Text("TIME_LEFT_PREFIX") + " " + Until(GetSeasonEnd(season))
                                : Text("NEXT_SEASON_STARTS_IN") + " " + Until(GetNextSeasonStart(now));
}

// The leagues next to the player's own; there is none below the lowest.
constexpr std::pair<const char*, int> neighbours[] = {{"Season/League/Before", -1}, {"Season/League/Next", 1}};
CardLeagues NeighbourOf(CardLeagues league, int step) {
    return std::max(CardLeagues(int(league) + step), CardLeagues::Wood);
}
}  // namespace

std::string NameOfCardRank(CardRank rank) {
    const std::string name = TextManager::GetPlayerRank(rank.rank);
    return rank.tier > 0 ? name + " - " + Text("TIER_X", {std::to_string(rank.tier)}) : name;
}

void NameLeague(const Node& badge, CardLeagues league) {
    ShowOverUI::Show(
        badge.rectangle->OnScreen().Center(), {},
        Text("CARD_FROM_X_POINTS", {TextManager::SeparateThousandsWithSpaces(GetCardLeagueMinRating(league))}),
        TextManager::GetCardLeagueName(league));
}

void CardCollectionScreen::BindSeason() {
    for (const auto& [badge, step] : neighbours)
        OnPress(badge, [this, badge = badge, step = step] {
            NameLeague(*FindGameObject(badge), NeighbourOf(Self().GetCardLeague(), step));
        });
    OnPress("Season/Back", [this] { Show(View::OwnedCards); });
    OnPress("Season/League/Play", [this] { Play(MultiplayerMinigameType::CardGameTournament); });
    OnPress("Season/League/Claim", &CardCollectionScreen::Claim);
    OnPress("Season/League/Leagues", [] { ControllerHelper::rootUI->Open(Screen::CardLeaguesAndRewardsUI); });
    OnPress("Search/Cancel", &CardCollectionScreen::CancelSearch);
    OnPress("Season/Help", [] { HelpPopupUI::Show("CardTournament"); });
    CardAlbum::standingsCame.Add(
        this, [this](const std::vector<CardStanding>& places, const std::optional<CardStanding>& own) {
            ShowStandings(places, own);  // even while it is closed, as it won't ask again at once
        });
}

// Next to the cards: the player's league, and what there is to do.
void CardCollectionScreen::ShowOwnLeague() {
    const CardLeagues league = Self().GetCardLeague();
    const bool claims = HasPrizesWaiting();
    ShowRating("Home/League/Progress");
    FindComponent<Image>("Home/League/Badge")->sprite = CardSprites::GetLeagueSprite(league);
    SetLabel("Home/League/Name", TextManager::GetCardLeagueName(league));
    SetLabel("Home/League/Time", claims ? Text("CARD_SEASON_CLAIM_PREVIOUS_PRIZES") : TimeOfSeason())->color =
        claims ? Color::FromBytes(176, 71, 47) : Color::FromBytes(138, 90, 58);
}

// Shows the progress towards the next league. Returns whether there is one to reach.
bool CardCollectionScreen::ShowRating(const std::string& bar) {
    const CardLeagues league = Self().GetCardLeague();
    const int rating = Self().cardSeasonRating, from = GetCardLeagueMinRating(league),
              to = GetCardLeagueMaxRating(league);
    const bool climbs = league != CardLeagues::None && to > 0 && !HasPrizesWaiting();
    FindGameObject(bar)->SetActive(league != CardLeagues::None);
    FindComponent<Progressbar>(bar)->SetProgress(climbs               ? float(rating - from) / float(to - from)
                                                 : HasPrizesWaiting() ? 0
                                                                      : 1);
    SetLabel(bar + "/Text",
             climbs ? fmt::format("{}/{}", rating, to) : TextManager::SeparateThousandsWithSpaces(rating));
    return climbs;
}

// All of it is derived from the player's record, which changes when prizes are claimed.
void CardCollectionScreen::ShowSeason() {
    isTold = ConfigData::battleHourNotificationSetting == 1;
    OnSwitch("Season/League/Notice/Switch", isTold, [this] {
        ConfigData::battleHourNotificationSetting = isTold;
        Settings::Device().SetInt(ConfigData::battleHourNotificationKey, isTold);
        Settings::Device().Save();
    });
    const bool isRunning = IsCardSeasonRunning(), claims = HasPrizesWaiting();
    const CardLeagues league = Self().GetCardLeague();
    shownSeason = GetCurrentSeasonStartTimeTicks();
    wasBattleHour = IsBattleHourActive();
    AskForStandings();

    FindComponent<Image>("Season/League/Badge")->sprite = CardSprites::GetLeagueSprite(league);
    const std::string name = TextManager::GetCardLeagueName(league);
    SetLabel("Season/League/Name", isRunning || league == CardLeagues::None ? name : Text("YOUR_RESULT_X", {name}));
    const bool climbs = ShowRating("Season/League/Progress");
    const auto prizes = GetEndRewards(league);
    SetLabel("Season/League/PrizesTitle", Text(prizes.empty() ? "CARD_SEASON_PLAY_LEAGUE" : "LEAGUE_REWARDS"));
    for (const auto& [badge, step] : neighbours) {
        FindGameObject(badge)->SetActive(climbs);
        FindComponent<Image>(badge)->sprite = CardSprites::GetLeagueSprite(NeighbourOf(league, step));
    }
    RowsOf("Season/League/Prizes/Item").Show(int(prizes.size()), [&](Node& slot, int i) {
        const auto& [pack, amount] = prizes[std::size_t(i)];
        slot.GetComponent<GenericUIItemSlot>()->Show(InventoryKey(pack), amount);
    });
    FindGameObject("Season/League/Claim")->SetActive(claims);
    for (const char* piece : {"Season/League/Play", "Season/League/Notice"})
        FindGameObject(piece)->SetActive(isRunning && !claims);
    FindComponent<Button>("Season/League/Play")->interactable = wasBattleHour;
    SetLabel("Season/Standings/Title",
             Text("LEADERBOARD") + (SeasonOfInterest() == shownSeason ? "" : " - " + Text("CARD_SEASON_LAST_SEASON")));
    ShowTimes();
}

void CardCollectionScreen::ShowTimes() {
    const DateTime now = BrindleTime::Get();
    const bool isRunning = IsCardSeasonRunning();
    SetLabel("Season/League/Time", TimeOfSeason());
    const std::string battle = HasPrizesWaiting() && isRunning ? Text("CARD_SEASON_CLAIM_BEFORE_PARTICIPATING")
                               : IsBattleHourActive()
                                   ? Text("CARD_SEASON_BATTLE_HOUR_ACTIVE") + ": " + Until(GetBattleHourEnd(now))
                                   : Text("CARD_SEASON_BATTLE_HOUR_NEXT", {Until(GetNextBattleHourStart(now))});
    SetLabel("Season/League/Battle", battle)->color =
        IsBattleHourActive() ? Color::FromBytes(122, 62, 176) : Color::FromBytes(74, 42, 42);
    if (view != View::Matchmaking) return;
    // The search may take longer than estimated.
    while (searchEnds > 0 && searchEnds < Clock::unscaledTime) searchEnds += 45;
    SetLabel("Search/Time",
             searchEnds == 0 ? Text("PLEASE_WAIT")
                             : Text("ESTIMATED_TIME_X", {std::to_string(int(searchEnds - Clock::unscaledTime) + 1)}));
}

void CardCollectionScreen::Update() {
    PopupMenuUI::Update();
    // The texts change once a second.
    const bool isNewSecond = int(Clock::unscaledTime) != int(Clock::unscaledTime - Clock::unscaledDeltaTime);
    if (view != View::Tournament && view != View::Matchmaking) {
        if (isNewSecond && node->IsActive() && !IsDeckView()) ShowOwnLeague();
        return;
    }
    if (view == View::Matchmaking && IsTournamentGame(searched) && !IsBattleHourActive()) return CancelSearch();
    // A new search waits until the cancelled one can't find an opponent any more.
    constexpr double echo = 2;
    if (view == View::Matchmaking && isSearchDue && !CardMatches::WasSearchCancelled(echo)) {
        isSearchDue = false;
        CardMatches::NoteSearch(true);
        OutgoingMessages::SendMultiplayerMinigameMatchmakingRequest(searched);
    }
    const bool isOther = shownSeason != GetCurrentSeasonStartTimeTicks() || wasBattleHour != IsBattleHourActive();
    if (isOther) return ShowSeason();
    if (isNewSecond) ShowTimes();
}

void CardCollectionScreen::AskForStandings() {
    const std::int64_t season = SeasonOfInterest();
    if (season == 0 || (season == standingsOf && Clock::unscaledTime - standingsAsked < standingsAge)) return;
    if (season != standingsOf) RowsOf("Season/Standings/List/Row").Wait();
    standingsOf = season;
    standingsAsked = Clock::unscaledTime;
    OutgoingMessages::SendGetCardSeasonStandings(season);
}

void CardCollectionScreen::ShowStandings(const std::vector<CardStanding>& places,
                                         const std::optional<CardStanding>& own) {
    constexpr BlockType trophies[] = {BlockType::CardSeasonsTrophyFirst, BlockType::CardSeasonsTrophySecond,
                                      BlockType::CardSeasonsTrophyThird};
    const auto fill = [](Node& row, const CardStanding& place, const std::string& number) {
        const bool isOwn = place.name == StaticPlayer::theRealPlayername;
        for (const char* text : {"Place", "Name"})
            FindComponent<Label>(&row, text)->color =
                isOwn ? Color::FromBytes(56, 130, 37) : Color::FromBytes(53, 34, 25);
        FindComponent<Label>(&row, "Place")->SetText(number);
        FindComponent<Label>(&row, "Name")->SetText(place.name);
        FindComponent<Label>(&row, "Rating")->SetText(TextManager::SeparateThousandsWithSpaces(place.rating));
        FindComponent<Image>(&row, "League")->sprite = CardSprites::GetLeagueSprite(place.league);
    };
    bool isListed = false;
    RowsOf("Season/Standings/List/Row").Show(int(places.size()), [&](Node& row, int i) {
        const CardStanding& place = places[std::size_t(i)];
        const bool isOwn = place.name == StaticPlayer::theRealPlayername, hasTrophy = i < int(std::size(trophies));
        isListed |= isOwn;
        fill(row, place, std::to_string(i + 1));
        FindGameObject(&row, "Own")->SetActive(isOwn);
        row.GetComponent<Image>()->color = i % 2 == 0 && !isOwn ? Color{0.92f, 0.88f, 0.82f} : Color::white;
        Node* trophy = FindGameObject(&row, "Trophy");
        trophy->SetActive(hasTrophy);
        if (!hasTrophy) return;
        const InventoryKey prize(trophies[i]);
        ItemPictures::Set(trophy->GetComponent<Image>(), prize);
        Rows::OnPress(row, "Trophy",
                      [trophy, prize] { ShowOverUI::Show(trophy->rectangle->OnScreen().Center(), prize, ""); });
    });
    SetLabel("Season/Standings/None", Text(IsCardSeasonRunning() ? "CARD_SEASON_NOBODY" : "CARD_SEASON_NOBODY_PLAYED"))
        ->node->SetActive(places.empty());
    // Players too far down for the list are shown below it. If their place should be in the list, it is outdated.
    constexpr int longestList = ConfigData::cardSeasonMaxStandings;
    Node* ownRow = FindGameObject("Season/Standings/Own");
    ownRow->SetActive(own && !isListed);
    FindGameObject("Season/Standings/List")->rectangle->SetOffsets({0, ownRow->IsActiveSelf() ? 120.0f : 0}, {0, -114});
    if (own) fill(*ownRow, *own, TextManager::GetPlaceText(own->place < longestList ? -1 : own->place));
}

void CardCollectionScreen::Claim() {
    LoadingScreenController::ShowLoading(Text("LOADING_FETCHING_PRIZE"), {.fullScreen = false});
    standingsOf = 0;  // another season's are shown after that
    OutgoingMessages::SendClaimCardSeasonRewards(Self().cardSeasonStartTimestamp);
}

// ------------------------------------------------------------------------------------------------------------ search

// Starts the search for an opponent. Games of the season bring points, and are only played in battle hours.
void CardCollectionScreen::Play(MultiplayerMinigameType game) {
    PlayerData& me = *StaticPlayer::playerData;
    const CardDeckType deck = IsBasicCardGame(game) ? CardDeckType::Basic : CardDeckType::Advanced;
    if (!me.ValidateDeck(deck) || !me.IsCardDeckComplete(deck))
        return TellWhyNot("CARD_INVALID_DECK",
                          Text(IsTournamentGame(game) ? "CARD_INVALID_TOURNAMENT_DECK" : "CARD_GAME_NO_DECK_SELF"));
    searched = game;
    searchedFrom = view;
    isSearchDue = true;
    searchEnds = 0;
    FindComponent<Figure>("Search/Figure")
        ->Stage()
        ->GetOrAddComponent<CharacterBody>()
        ->Wear(ControllerHelper::genericStorage->GetSpriteForCard(InfoNPCVisualType::CardGame));
    MetriskAnalytics::TrackCardGameSearchingOpponent(me.GetCardLeague());
    Show(View::Matchmaking);
}
void CardCollectionScreen::Estimate(int seconds) { searchEnds = seconds > 0 ? Clock::unscaledTime + seconds : 0; }
void CardCollectionScreen::CancelSearch() {
    if (view != View::Matchmaking) return;
    OutgoingMessages::SendMultiplayerMinigameMatchmakingCancel();
    CardMatches::NoteSearch(false);
    MetriskAnalytics::TrackCardGameCancelSearchingOpponent(Self().GetCardLeague());
    EndSearch();
}
void CardCollectionScreen::EndSearch() {
    if (view == View::Matchmaking) Show(searchedFrom);
}
// However the screen is closed.
void CardCollectionScreen::HideCompleted() {
    CancelSearch();
    PopupMenuUI::HideCompleted();
}

bool CardCollectionUI::IsMatchmaking() {
    const CardCollectionScreen* screen = CardCollectionScreen::Current();
    return screen && screen->IsSearching();
}
void CardMatchmaking::Started(int seconds) {
    CardCollectionScreen* screen = CardCollectionScreen::Current();
    // The opponent has dropped out before the match could begin, so the search goes on.
    if (const auto match = CardMatches::Current(); match && !match->status) {
        CardMatches::Drop();
        if (screen && screen->node->IsActive()) screen->Show(CardCollectionScreen::View::Matchmaking);
    }
    if (screen) screen->Estimate(seconds);
}
void CardMatchmaking::Ended() {
    if (CardCollectionScreen* screen = CardCollectionScreen::Current()) screen->EndSearch();
}
void CardMatchmaking::Failed(const std::string& reasonKey) {
    if (CardCollectionScreen* screen = CardCollectionScreen::Current()) screen->EndSearch();
    if (reasonKey == "CARD_INVALID_DECK") return TellWhyNot("CARD_INVALID_DECK", Text("CARD_INVALID_TOURNAMENT_DECK"));
    TellWhyNot("OOPS", Text(reasonKey));
}
