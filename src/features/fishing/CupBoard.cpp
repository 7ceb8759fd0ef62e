// The board of the cups: one page for each cup, with its standings, rules and prizes, and one for the records of each
// species. Lists older than a quarter of a minute are requested again.
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "features/fishing/CupLists.h"
#include "features/fishing/CupTexts.h"
#include "features/fishing/Cups.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Fishing.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

using namespace FishingTournamentRules;
using Here::Me;
using Cup = FishingTournamentType;

namespace {
constexpr double freshSeconds = 15;
constexpr Color ownColor = Color::FromBytes(46, 139, 46), usualColor = Color::FromBytes(74, 42, 42);

std::string Until(std::int64_t ticks) {
    return TextManager::ParseTimespan(DateTime::FromTicks(ticks) - BrindleTime::Get());
}
bool IsOpen(Cup cup) { return cup == Cup::ProCup ? IsFishingProTournamentRunning() : IsFishingTournamentRunning(); }
std::int64_t NextStart(Cup cup) {
    return cup == Cup::ProCup ? GetNextProTournamentStartTimeTicks() : GetNextTournamentStartTimeTicks();
}
bool IsReleased(FishTypes species) {
    return FishingData::IsFish(species) &&
           ConfigData::IsBlockAvailableYet(FishingData::GetFishBlockTypeBySpeciesAndSize(species, FishSizes::Medium));
}

double caughtAt = 0;  // the time of the player's last catch; lists from before it are outdated

// Lists by cup or by species, with the time when each was asked for.
template <class Key>
class Lists {
public:
    // Asks for what is missing or old; true while the newest one is still to come.
    bool Ask(Key key, const std::function<void(Key)>& ask) {
        Entry& entry = entries[key];
        const bool isNew = entry.askedAt > caughtAt && Clock::time - entry.askedAt <= freshSeconds;
        if (isNew && !entry.hasFailed) return !entry.list;
        entry = {.askedAt = Clock::time};
        ask(key);
        return true;
    }
    void Take(Key key, std::optional<RankedList> list) {
        entries[key].hasFailed = !list;
        entries[key].list = std::move(list);
    }
    const RankedList* Find(Key key) const {
        const auto found = entries.find(key);
        return found != entries.end() && found->second.list ? &*found->second.list : nullptr;
    }

private:
    struct Entry {
        double askedAt = 0;
        std::optional<RankedList> list = {};
        bool hasFailed = false;
    };
    std::map<Key, Entry> entries;
};

std::string Gems(int amount) { return TextManager::SeparateThousandsWithSpaces(amount) + " " + Text("GEMS"); }

enum class Page : std::uint8_t { Cups, Standings, Records };

class Board : public PopupMenuUI {
public:
    void Refresh() {
        switch (page) {
            case Page::Cups: return ShowCups();
            case Page::Standings: return ShowStandings();
            case Page::Records: return ShowRecords();
        }
    }
    // The answer doesn't say which cup it is about.
    void TakeStandings(std::optional<RankedList> list) {
        if (askedCups.empty()) return;
        const Cup of = askedCups.front();
        askedCups.pop_front();
        standings.Take(of, std::move(list));
        if (of == cup && page == Page::Standings) ShowList(standings.Find(cup), "TOURNAMENT_NO_ENTRIES");
    }
    void TakeRecords(const BSONObject& message) {  // a refusal needn't name its species
        const auto of = FishTypes(MessageReading::Get(message, NetStrings::InventoryKey, int(species)));
        records.Take(of, RankedList::OfSpecies(message));
        if (page == Page::Records && of == species) ShowList(records.Find(species), "NO_RECORDS_YET");
    }
    void TakeOwnPlaces(const std::vector<std::int32_t>& of, const std::vector<std::int32_t>& places) {
        for (std::size_t i = 0; i < std::min(of.size(), places.size()); i++) ownPlaces[FishTypes(of[i])] = places[i];
        if (page == Page::Records) ShowSpecies();
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &Board::Close);
        OnPress("Lists/Main/Back", [this] { Open(Page::Cups); });
        OnPress("Bottom/Buy", [this] { Cups::OfferTicket(cup); });
        OnTab({"Tabs/Cups", "Tabs/Records"}, [this](int tab) { Open(tab == 0 ? Page::Cups : Page::Records); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Open(page == Page::Records ? Page::Records : Page::Cups);
        const Rows& fishes = RowsOf("Lists/Side/Species/Row");
        for (int i = 0; i < fishes.Count(); i++)
            if (FindGameObject(fishes[i], "Selection")->IsActiveSelf())
                FindComponent<ScrollView>("Lists/Side/Species")->ScrollTo(fishes[i]->rectangle);
    }
    void Open(Page next) {
        page = next;
        wasRunning = IsFishingTournamentRunning();
        FindGameObject("Cups")->SetActive(page == Page::Cups);
        FindGameObject("Lists")->SetActive(page != Page::Cups);
        FindGameObject("Lists/Main/Back")->SetActive(page == Page::Standings);
        FindGameObject("Lists/Main/Trophy")->SetActive(page == Page::Standings);
        FindGameObject("Lists/Side/Species")->SetActive(page == Page::Records);
        FindGameObject("Lists/Side/Rules")->SetActive(page == Page::Standings);
        if (page == Page::Cups) {
            ClaimPrize();
            AskForFacts();
        }
        Refresh();
    }

    void Update() override {
        PopupMenuUI::Update();
        if (tweenState != MenuTweenState::Visible || Clock::time < nextSecond) return;
        nextSecond = Clock::time + 1;
        if (wasRunning != IsFishingTournamentRunning() && page != Page::Records) return Open(Page::Cups);
        page == Page::Cups ? ShowCups() : ShowBottom();
    }

    // --- The first page: all cups

    static void ClaimPrize() {
        if (IsFishingTournamentRunning() || !Me().GetFishingTournamentClaimPending()) return;
        OutgoingMessages::SendRequestFishingTournamentPrize();
        LoadingScreenController::ShowLoading(Text("LOADING_YOUR_RESULT"), {.fullScreen = false});
    }
    // Winners are news after the end of a tournament, and prizes before it.
    static void AskForFacts() {
        const bool isOld = nextCacheReloadTimeTicks < BrindleTime::Get().ticks;
        const bool lacksPrizes = std::ranges::any_of(tournamentPrizes, [](const auto& each) { return !each; });
        OutgoingMessages::SendGetFishingTournamentPrizesAndWinners({.rules = isOld || !tournamentRules,
                                                                    .entryFees = isOld || !tournamentFees,
                                                                    .entryDurations = isOld || !tournamentDurations,
                                                                    .prizes = isOld || lacksPrizes,
                                                                    .winners = isOld || !tournamentWinners});
    }

    void ShowCups() {
        RowsOf("Cups/Cup").Show(int(Cup::END_OF_THE_ENUM), [this](Node& card, int i) { ShowCup(card, Cup(i)); });
        ShowBottom();
    }
    void ShowCup(Node& card, Cup each) {
        const auto terms = Cups::TermsOf(each);
        const bool isOpen = IsOpen(each), isMine = isOpen && Me().GetCurrentPendingFishingCup() == each;
        const std::string winner = tournamentWinners && tournamentWinners->size() > std::size_t(each)
                                       ? (*tournamentWinners)[std::size_t(each)]
                                       : "-";
        const bool hasResults = !isOpen && winner != "-";
        FindComponent<Label>(&card, "Name")->SetText(TextManager::GetFishingCupName(each));
        auto* trophy = FindComponent<GenericUIItemSlot>(&card, "Trophy");
        trophy->ShowPicture(InventoryKey(GetTrophy(each, 0)));
        trophy->node->rectangle->alpha = isOpen ? 1 : 0.4f;
        FindComponent<Label>(&card, "Time")
            ->SetText(isOpen ? Text("ENDS_IN", {Until(GetCurrentTournamentEndTimeTicks())})
                             : Text("STARTS_IN", {Until(NextStart(each))}));
        FindComponent<Label>(&card, "Prize")
            ->SetText(terms && !terms->prizes.empty() ? Text("FIRST_PRIZE_TITLE") + ": " + Gems(terms->prizes.front())
                                                      : "");
        FindComponent<Label>(&card, "Winner")->SetText(hasResults ? Text("WINNER") + ": " + winner : "");
        FindGameObject(&card, "Mine")->SetActive(isMine);
        auto* button = Rows::OnPress(card, "Open", [this, each] {
            cup = each;
            Open(Page::Standings);
        });
        button->interactable = terms && (isOpen || hasResults);
        button->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            button->interactable ? ButtonSprites::OrangeButtonFloat : ButtonSprites::InactiveButtonFloat);
        FindComponent<Label>(&card, "Open/Text")->SetText(Text(isOpen ? "TOURNAMENT" : "BUTTON_RESULTS"));
    }

    // --- What can be done now

    void ShowBottom() {
        const bool isOfCup = page == Page::Standings && IsOpen(cup);
        const Cup entered = Me().GetCurrentPendingFishingCup();
        const bool hasTicket = Me().IsPlayerCompetingInAFishingTournament(),
                   mayBuy = isOfCup && !hasTicket && (entered == cup || entered == Cup::END_OF_THE_ENUM);
        FindGameObject("Bottom")->SetActive(page != Page::Records);
        FindGameObject("Bottom/Buy")->SetActive(mayBuy);
        if (const auto terms = Cups::TermsOf(cup))
            SetLabel("Bottom/Buy/Text", TextManager::SeparateThousandsWithSpaces(terms->fee));
        const std::string end = isOfCup ? "\n" + Text("ENDS_IN", {Until(GetCurrentTournamentEndTimeTicks())}) : "";
        SetLabel("Bottom/Info", Advice(isOfCup, hasTicket, entered) + end);
    }
    std::string Advice(bool isOfCup, bool hasTicket, Cup entered) const {
        using TextManager::GetFishingCupName;
        if (isOfCup && entered != cup && entered != Cup::END_OF_THE_ENUM)
            return Text("TOURNAMENT_IN_OTHER_CUP", {GetFishingCupName(entered)});
        if (isOfCup && hasTicket)
            return Text("TOURNAMENT_TICKET_ALREADY_BOUGHT", {GetFishingCupName(cup)}) + ": " +
                   TextManager::ParseTimespan(Me().GetFishingTournamentEntryEndTimeSpan());
        if (isOfCup) return Text("TOURNAMENT_TICKET_BUY_PROMPT", {GetFishingCupName(cup)});
        if (page == Page::Standings && cup == Cup::ProCup)
            return Text("TOURNAMENT_NEXT_CUP_IN", {GetFishingCupName(cup), Until(NextStart(cup))});
        return IsFishingTournamentRunning() ? Text("TOURNAMENT_CHOOSE_CUP")
                                            : Text("TOURNAMENT_NEXT_IN", {Until(GetNextTournamentStartTimeTicks())});
    }

    // --- A cup: standings, rules, prizes

    void ShowStandings() {
        SetLabel("Lists/Main/Title",
                 Text(IsOpen(cup) ? "TOURNAMENT_CUP_CURRENT_STANDINGS" : "TOURNAMENT_CUP_LAST_RESULTS",
                      {TextManager::GetFishingCupName(cup)}));
        ShowTrophy(FindComponent<Image>("Lists/Main/Trophy"), 0);
        SetLabel("Lists/Side/Title", Text("TOURNAMENT_RULES"));
        ShowRules();
        ShowBottom();
        const bool isWaiting = standings.Ask(cup, [this](Cup wanted) {
            askedCups.push_back(wanted);
            OutgoingMessages::SendGetFishingTournamentStandingsForCup(wanted);
        });
        if (isWaiting) return WaitForList();
        ShowList(standings.Find(cup), "TOURNAMENT_NO_ENTRIES");
    }
    void ShowRules() {
        const auto terms = Cups::TermsOf(cup);
        std::string rules = Text("TOURNAMENT_WEIGHT_COMPETITION") + ". " + Text("TOURNAMENT_POINTS_BASED_WEIGHT");
        if (terms)
            for (const std::string& line : TextManager::GetFishingTournamentFullRules(terms->rules)) {
                const std::size_t head = line.find(':') + 1;  // 0: it has none
                rules += "\n<#54BFE8>" + line.substr(0, head) + "</color>" + line.substr(head);
            }
        SetLabel("Lists/Side/Rules/Text", rules);
        const std::vector<Prize> prizes = SharedPrizes(terms ? terms->prizes : std::vector<std::int32_t>());
        RowsOf("Lists/Side/Rules/Prizes/Row").Show(int(prizes.size()), [&, this](Node& row, int i) {
            const auto& [first, last, gems] = prizes[std::size_t(i)];
            ShowTrophy(FindComponent<Image>(&row, "Trophy"), last);
            FindComponent<Label>(&row, "Text")
                ->SetText((first == last ? Text("STANDING_PLACE", {CupTexts::Place(first)})
                                         : Text("STANDING_PLACES_X_TO_Y",
                                                {std::to_string(first + 1), std::to_string(last + 1)})) +
                          " " + Gems(gems));
        });
    }
    // Combines places with the same prize in one line.
    struct Prize {
        int first, last, gems;
    };
    static std::vector<Prize> SharedPrizes(const std::vector<std::int32_t>& prizes) {
        std::vector<Prize> lines;
        for (std::size_t i = 0; i < std::min(prizes.size(), prizeRanges.size()); i++) {
            if (prizes[i] <= 0) continue;
            if (!lines.empty() && lines.back().gems == prizes[i])
                lines.back().last = prizeRanges[i].last;
            else
                lines.push_back({prizeRanges[i].first, prizeRanges[i].last, prizes[i]});
        }
        return lines;
    }

    // --- The heaviest fish of each species

    void ShowRecords() {
        if (ownPlacesAskedAt < caughtAt || Clock::time - ownPlacesAskedAt > 2 * freshSeconds) {
            ownPlacesAskedAt = Clock::time;
            OutgoingMessages::SendGetMyFishingRecordsForTournamentUI();
        }
        SetLabel("Lists/Main/Title", Text("WORLD_RECORDS_TOP_TEN", {TextManager::GetFishSpeciesName(species)}));
        SetLabel("Lists/Side/Title", Text("FISH_SPECIES"));
        ShowSpecies();
        ShowBottom();
        const bool isWaiting =
            records.Ask(species, [](FishTypes wanted) { OutgoingMessages::SendGetFishingRecordsForIK(int(wanted)); });
        isWaiting ? WaitForList() : ShowList(records.Find(species), "NO_RECORDS_YET");
    }
    void ShowSpecies() {
        std::vector<FishTypes> all;
        for (int i = int(FishTypes::Herring); i <= int(FishTypes::Crab); i++)
            if (IsReleased(FishTypes(i))) all.push_back(FishTypes(i));
        RowsOf("Lists/Side/Species/Row").Show(int(all.size()), [&](Node& row, int i) {
            const FishTypes each = all[std::size_t(i)];
            Rows::Shade(row, i);
            FindComponent<GenericUIItemSlot>(&row, "Item")
                ->ShowPicture(InventoryKey(FishingData::GetFishBlockTypeBySpeciesAndSize(each, FishSizes::Huge)));
            FindComponent<Label>(&row, "Name")->SetText(TextManager::GetFishSpeciesName(each));
            FindGameObject(&row, "Selection")->SetActive(each == species);
            const auto place = ownPlaces.find(each);
            ShowCrown(FindComponent<Image>(&row, "Crown"), place == ownPlaces.end() ? -1 : place->second);
            Rows::OnPress(row, "Choose", [this, each] {
                species = each;
                ShowRecords();
            });
        });
    }
    static void ShowCrown(Image* crown, int place) {
        constexpr MiscSprites crowns[] = {MiscSprites::CrownIconGold, MiscSprites::CrownIconSilver,
                                          MiscSprites::CrownIconBronze};
        const bool isThere = place >= 0 && place < 3;
        crown->node->SetActive(isThere);
        if (isThere) crown->sprite = UISpriteStorage::GetMiscSprite(crowns[place]);
    }
    // The cup's trophy for that place.
    void ShowTrophy(Image* trophy, int place) const {
        GenericStorage* pictures = ControllerHelper::genericStorage;
        const bool isThere = pictures && place >= 0 && place < 3;
        trophy->node->SetActive(isThere);
        if (isThere) trophy->sprite = pictures->GetSpriteForUI(InventoryKey(GetTrophy(cup, place)));
    }

    // --- The list on either page; the player's own row is below it if it isn't in the list

    void WaitForList() {
        RowsOf("Lists/Main/List/Row").Wait();
        FindGameObject("Lists/Main/Nothing")->SetActive(false);
        FindGameObject("Lists/Main/Own")->SetActive(false);
    }
    void ShowList(const RankedList* list, const char* nothing) {
        const int count = list ? int(list->rows.size()) : 0;
        bool isIn = false;
        RowsOf("Lists/Main/List/Row").Show(count, [&](Node& row, int i) {
            const RankedList::Row& each = list->rows[std::size_t(i)];
            isIn |= each.name == StaticPlayer::theRealPlayername;
            ShowRow(row, each, i);
        });
        FindComponent<ScrollView>("Lists/Main/List")->ShowTop();
        FindGameObject("Lists/Main/Nothing")->SetActive(count == 0);
        SetLabel("Lists/Main/Nothing", Text(list ? nothing : "ERROR_LOADING_RESULTS"));
        Node* own = FindGameObject("Lists/Main/Own");
        own->SetActive(list && !isIn && (list->own.weight > 0 || HasEntered(count > 0)));
        if (!own->IsActiveSelf()) return;
        RankedList::Row mine = list->own;
        mine.name = StaticPlayer::theRealPlayername;
        ShowRow(*own, mine, list->ownPlace);
    }
    // Players who have entered are shown even without a catch, but if nobody else is there, only while the ticket
    // lasts.
    bool HasEntered(bool areOthersThere) const {
        return page == Page::Standings && Me().GetCurrentPendingFishingCup() == cup &&
               (areOthersThere || Me().IsPlayerCompetingInAFishingTournament());
    }
    void ShowRow(Node& row, const RankedList::Row& each, int place) const {
        const bool isRecord = page == Page::Records, isMine = each.name == StaticPlayer::theRealPlayername;
        Rows::Shade(row, place);
        auto* crown = FindComponent<Image>(&row, "Crown");
        isRecord ? ShowCrown(crown, place) : ShowTrophy(crown, place);
        const std::string texts[] = {
            TextManager::GetPlaceText(place, ".") + " " + each.name,
            isRecord ? Text("TIME_AGO", {TextManager::ParseTimespan(BrindleTime::Get() - DateTime::FromTicks(each.time),
                                                                    1, true, true, true, false)})
                     : TextManager::SeparateThousandsWithSpaces(each.catches),
            isRecord ? fmt::format("{:.2f} {}", each.weight, Text("LBS")) : CupTexts::Points(each.weight)};
        const char* labels[] = {"Name", "Detail", "Score"};
        for (std::size_t i = 0; i < std::size(labels); i++) {
            auto* label = FindComponent<Label>(&row, labels[i]);
            label->SetText(texts[i]);
            label->color = isMine ? ownColor : usualColor;
        }
        if (!isRecord) FindComponent<Label>(&row, "Score")->color = ownColor;
        FindGameObject(&row, "Fish")->SetActive(!isRecord);
    }

    Page page = Page::Cups;
    Cup cup = Cup::BabyCup;
    FishTypes species = FishTypes::Herring;
    bool wasRunning = false;
    double nextSecond = 0, ownPlacesAskedAt = -1000;
    Lists<Cup> standings;
    std::deque<Cup> askedCups;
    Lists<FishTypes> records;
    std::map<FishTypes, int> ownPlaces;
};
const ScreenMaker<Board> ENTRY{Screen::FishingTournamentUI};
const BlockButton ENTRY{{BlockType::FishingScoreBoard}, {.picture = "Board", .screen = Screen::FishingTournamentUI}};

// Even a closed board waits for the lists that it has requested, in their order.

void HandleStandings(const BSONObject& message) {
    if (Board* board = MadeScreen<Board>()) board->TakeStandings(RankedList::OfCup(message));
}
void HandleRecords(const BSONObject& message) {
    if (Board* board = MadeScreen<Board>()) board->TakeRecords(message);
}
void HandleOwnPlaces(const BSONObject& message) {
    Board* board = MadeScreen<Board>();
    if (board && MessageReading::Get(message, NetStrings::Success, false))
        board->TakeOwnPlaces(message[NetStrings::InventoryKey].int32ListValue(),
                             message[NetStrings::personalRecord].int32ListValue());
}
const MessageTable ENTRY{{"FtSt", Needs::Nothing, HandleStandings},
                         {"FFTR", Needs::Nothing, HandleRecords},
                         {"FgmR", Needs::Nothing, HandleOwnPlaces}};
}  // namespace

void Cups::ForgetLists() { caughtAt = Clock::time; }
void Cups::RefreshBoard() {
    if (Board* board = ShownScreen<Board>()) board->Refresh();
}
