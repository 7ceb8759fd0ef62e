// The outfit contest's screen: entering it, voting, and the result. A table lists what each view has. The server's
// answers change the player's record even if the screen is closed.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Layouts.h"
#include "features/contest/CardMotion.h"
#include "features/contest/Cards.h"
#include "features/contest/Contest.h"
#include "features/contest/Views.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Expressions.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/ExpressionRights.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ContestRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

namespace {
using enum ContestView;
using Entry = std::shared_ptr<BestSetEntryData>;
using ConfigData::contestVotesADay, ConfigData::contestVotesForOne;
constexpr auto theContest = WorldFakeRandomEventType::TheBestSet;

struct Row {
    ContestView view;
    const char *title, *info;  // what the remaining time is for
    const char* button;        // the second one, if any
    bool hasCounter = false;
};
constexpr Row rows[] = {{NoContest, "THE_BEST_SET", "EVENT_OVER_NEXT_IN", ""},
                        {Edit, "BEST_SET_ENTRY", "ENTRY_TIME_ENDS_IN", "BUTTON_SUBMIT"},
                        {Entered, "BEST_SET_ENTRY", "ENTRY_TIME_ENDS_IN", "BUTTON_CHANGE"},
                        {Vote, "BEST_SET_WHICH", "VOTING_TIME_ENDS_IN", "", true},
                        {OutOfVotes, "OUT_OF_VOTES", "THE_BEST_SET_OUT_OF_VOTES_INFO", ""},
                        {Won, "BEST_SET_WINNER", "", "BUTTON_CLAIM_PRIZE"},
                        {OtherWon, "BEST_SET_WINNER", "", "NEXT"},
                        {OtherWonAndI, "BEST_SET_WINNER", "", "BUTTON_CLAIM_PRIZE"},
                        {ResultWanted, "THE_BEST_SET", "LOADING", ""},
                        {WinnerWanted, "THE_BEST_SET", "LOADING", ""}};

// The last contest's result, until the player has seen it.
struct Outcome {
    std::string player;
    Entry winner, own;
    int gems = 0, percentage = 0, ownPercentage = 0;
    InventoryKey trophy;
};
std::optional<Outcome> outcome;
// Another player may have logged in on this device.
bool HasOutcome() {
    if (outcome && outcome->player != Me().playerId) outcome.reset();
    return outcome.has_value();
}

// Votes are counted by the server's day; today's arrive with the player's record. The winner belongs to one contest.
void LookAtTheDate() {
    static const PlayerData* known = nullptr;
    static DateTime day, contest;
    const DateTime today = BrindleTime::Get().Date(), next = EventDates::GetTheBestSetStartTime(false);
    if (known == StaticPlayer::playerData) {
        if (day != today) Me().bestSetDailyVotesCount = 0;
        if (contest != next) Me().lastKnownBestSetWinner = nullptr;
    }
    known = StaticPlayer::playerData;
    day = today;
    contest = next;
}
const WorldScreensListener ENTRY{LookAtTheDate, nullptr};

class TheBestSetUI : public PopupMenuUI {
public:
    void Choose() {
        LookAtTheDate();
        ContestView wanted = isChanging ? Edit : ChooseContestView(Me());
        if (HasOutcome()) wanted = !outcome->trophy.IsNone() ? Won : outcome->gems > 0 ? OtherWonAndI : OtherWon;
        if (isChanging && !EventDates::IsTheBestSetEntryPhaseRunning())
            isChanging = false, wanted = ChooseContestView(Me());
        const bool isNews = std::exchange(view, wanted) != wanted;
        end = EndOfContestView(view);
        if (view == ResultWanted) OutgoingMessages::SendGetPersonalBestSetEndResultMessage();
        if (view == WinnerWanted) OutgoingMessages::SendGetLatestBestSetWinnerMessage();
        if (view == Vote && !Me().lastRandomizedBestSets[0]) AskForPair();
        ShowView();
        if (isNews || (view == Vote && !AreLeaving())) MoveCards();
    }
    // Shows the next pair, once the last one has left.
    void HasPair() {
        constexpr float seconds = 1 / 6.0f, size = 1.25f;
        if (AreLeaving()) {
            Tweens::Pause(this, seconds).WhenDone(this, [this] { HasPair(); });
            return;
        }
        Choose();
        if (!pulse.IsRunning()) pulse = Tweens::Scale(FindGameObject("Counter/Bar"), {size, size}, seconds).PingPong();
    }
    void HasEntered() { isChanging = false; }
    void Fail(const char* topic, const std::string& reason) {
        Close();
        TellWhyNot(topic, reason);
    }

private:
    ContestView view = WinnerWanted;
    bool isChanging = false;
    AnimationNames face = AnimationNames::None, body = AnimationNames::Idle;
    std::vector<AnimationNames> faces, gestures;
    Gestures gesturesOfEditor = Gestures::AtOnce;

    void FindOwnComponents() override {
        OnPress("NegativeButton", &TheBestSetUI::Close);
        OnPress("PositiveButton", &TheBestSetUI::Act);
        OnPress("Info", [] {
            const auto number = [](std::int32_t amount) { return TextManager::SeparateThousandsWithSpaces(amount); };
            Ask({.topic = Text("THE_BEST_SET"),
                 .body = Text("THE_BEST_SET_FULL_INFO",
                              {number(ConfigData::contestWinnersGems), number(ConfigData::contestVotersGems),
                               number(ConfigData::contestVotersForMoreGems)}),
                 .look = Question::Look::LongText});
        });
        for (const int i : {0, 1}) {
            OnPress(CardPath(i) + "/Vote", [this, i] { VoteFor(i); });
            motions[std::size_t(i)].Of(FindGameObject(CardPath(i)));
        }
        gap = FindComponent<LineLayout>("Cards")->spacing.x;
    }
    static std::string CardPath(int card) { return "Cards/" + std::to_string(card + 1); }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        isChanging = false;
        gesturesOfEditor = Gestures::AtOnce;
        view = WinnerWanted;
        if (const Entry& mine = Me().myBestSetEntry) face = mine->faceExpression, body = mine->bodyExpression;
        FindExpressions();
        Choose();
    }
    // Locked expressions come last.
    void FindExpressions() {
        faces.clear();
        gestures = {AnimationNames::Idle};
        for (const bool areMine : {true, false})
            for (const auto& [expression, config] : ConfigData::GetFacialExpressionList())
                if (HasExpression(Me(), expression) == areMine)
                    (NameOf(expression).starts_with("Face") ? faces : gestures).push_back(expression);
        if (!HasExpression(Me(), face) && !faces.empty()) face = faces.front();
        if (!HasExpression(Me(), body)) body = AnimationNames::Idle;
    }

    // --- What it shows
    void ShowView() {
        const Row& row = *std::ranges::find(rows, view, &Row::view);
        SetLabel("HeaderText", Text(row.title));
        SetLabel("PositiveButton/PositiveText", *row.button ? Text(row.button) : "");
        FindGameObject("PositiveButton/Price")->SetActive(view == Edit && !Me().myBestSetEntry);
        SetLabel("PositiveButton/Price/Amount",
                 TextManager::SeparateThousandsWithSpaces(ConfigData::contestEntryPrice));
        OfferButtons(*row.button != 0);
        FindGameObject("Cards/Editor")->SetActive(view == Edit);
        FindGameObject("Counter")->SetActive(row.hasCounter);
        ShowCards();
        if (view == Edit) ShowEditor();
        const int votes = Me().bestSetDailyVotesCount, all = Me().bestSetTotalVotesCount;
        FindComponent<Progressbar>("Counter/Bar")
            ->SetProgress(float(std::min(votes, contestVotesADay)) / contestVotesADay);
        SetLabel("Counter/Bar/Text", fmt::format("{}/{}", votes, contestVotesADay));
        SetLabel("Counter/Title", Text("BEST_SET_TODAYS_VOTES"));
        FindGameObject("Total")->SetActive(view == OutOfVotes);
        SetLabel("Total/Text", Text("BEST_SET_TOTAL_VOTES", {std::to_string(all)}));
        SetLabel("Total/Bonus", "+" + Text("BEST_SET_UPVOTE_LABEL", {std::to_string(all / contestVotesForOne)}));
        for (const char* piece : {"Total/Sign", "Total/Bonus"})
            FindGameObject(piece)->SetActive(all >= contestVotesForOne);
        ShowTime();
    }
    bool AreLeaving() const {  // after a vote
        return view == Vote && std::ranges::any_of(motions, &CardMotion::IsLeaving);
    }
    // At first the winner covers the player's own outfit, which then slides out next to it.
    void MoveCards() {
        constexpr float together = 3, seconds = 0.3f;
        auto* row = FindComponent<LineLayout>("Cards");
        if (view == Vote && Me().lastRandomizedBestSets[0]) AudioManager::Play(SoundType::BestSetCardAppear);
        apart.Drop();
        row->spacing.x = gap;
        const bool hasWinner = view == OtherWon || view == OtherWonAndI;
        for (CardMotion& each : motions) {
            if (view == Vote)
                each.Appear();
            else if (hasWinner && &each == &motions[1])
                each.LieBeneath(together);
            else if (hasWinner || view == Won)
                each.AppearWithName();
            else
                each.Rest();
        }
        if (view == OtherWonAndI) motions[1].ShowBadge();
        if (view == Won) ScreenParticles::Play(FindGameObject(CardPath(0)), "BestSetWinner");
        if (!hasWinner) return;
        row->spacing.x = -FindGameObject(CardPath(0))->rectangle->Width();
        apart = Tweens::Number(this, row->spacing.x, gap, seconds, [row = Ref<LineLayout>(row)](float now) {
                    if (row) row->spacing.x = now;
                }).Delay(together);
    }
    struct Card {
        Entry entry;
        std::string ribbon, below;
        bool isToVote = false;
    };
    std::array<Card, 2> CardsOfView() const {
        const PlayerData& me = Me();
        const auto& pair = me.lastRandomizedBestSets;
        const auto won = [](int percentage) {
            return percentage > 0 ? "\n" + Text("BEST_SET_WON_AGAINST", {std::to_string(percentage)}) + "%" : "";
        };
        switch (view) {
            case NoContest: {
                const Entry& last = me.lastKnownBestSetWinner;
                if (!last || last->name == "-") return {};
                return {Card{last, Text("WINNER"), last->name}};
            }
            case Edit: return {Card{std::make_shared<BestSetEntryData>(OwnOutfit(body, face))}};
            case Entered:
            case OutOfVotes: return {Card{me.myBestSetEntry, Text("YOUR_CURRENT_ENTRY")}};
            case Vote: return {Card{pair[0], "", "", true}, Card{pair[1], "", "", true}};
            case Won: return {Card{outcome->winner, Text("WINNER"), outcome->winner->name + won(outcome->percentage)}};
            case OtherWon:
            case OtherWonAndI:
                return {Card{outcome->winner, Text("WINNER"), outcome->winner->name + won(outcome->percentage)},
                        Card{outcome->own, view == OtherWonAndI ? Text("VOTING_PRIZE_WINNER") : "",
                             (outcome->own ? outcome->own->name : "") + won(outcome->ownPercentage)}};
            default: return {};
        }
    }
    void ShowCards() {
        if (AreLeaving()) return;
        const auto cards = CardsOfView();
        std::string theme;
        for (int i = 0; i < int(cards.size()); i++) {
            const auto& [entry, ribbon, below, isToVote] = cards[std::size_t(i)];
            Node* card = FindGameObject(CardPath(i));
            card->SetActive(entry != nullptr);
            if (!entry) continue;
            if (theme.empty()) theme = ThemeOf(*entry);
            ShowOutfit(FindComponent<Figure>(card, "Figure")->Avatar(), *entry,
                       isToVote       ? Gestures::InStep
                       : view == Edit ? gesturesOfEditor
                                      : Gestures::Soon);
            FindGameObject(card, "Ribbon")->SetActive(!ribbon.empty());
            FindComponent<Label>(card, "Ribbon/Text")->SetText(ribbon);
            FindComponent<Label>(card, "Name")->SetText(below);
            FindGameObject(card, "Vote")->SetActive(isToVote);
        }
        SetLabel("Theme", theme);
        const bool mayBeEmpty = view == NoContest || view == OutOfVotes;
        FindGameObject("Cards")->SetActive(!mayBeEmpty || cards[0].entry);
    }
    void ShowEditor() {
        const auto show = [this](const char* path, const std::vector<AnimationNames>& all, AnimationNames& chosen) {
            RowsOf(path).Show(int(all.size()), [&, this](Node& cell, int i) {
                const AnimationNames expression = all[std::size_t(i)];
                const bool isMine = HasExpression(Me(), expression);
                const bool isIdle = expression == AnimationNames::Idle;  // which has no picture
                FindComponent<Image>(&cell, "Icon")->sprite =
                    UISpriteStorage::GetExpression(isIdle ? AnimationNames::FaceContent : expression, false);
                FindGameObject(&cell, "Locked")->SetActive(!isMine);
                cell.GetComponent<Image>()->SetSprite(expression == chosen ? "ui/hud/ButtonPressed" : "ui/hud/Button");
                Rows::OnPress(cell, "", [this, &chosen, expression, isMine] {
                    if (!isMine) return;
                    chosen = expression;
                    gesturesOfEditor = &chosen == &face ? Gestures::Soon : Gestures::AtOnce;
                    ShowView();
                });
            });
        };
        show("Cards/Editor/Faces/Cell", faces, face);
        show("Cards/Editor/Gestures/Cell", gestures, body);
    }

    void ShowTime() {
        const Row& row = *std::ranges::find(rows, view, &Row::view);
        const TimeSpan left = end - BrindleTime::Get();
        const std::string time = end == DateTime::MaxValue() ? "" : TextManager::ParseTimespan(left);
        const bool isLastDay = view == OutOfVotes && end == EventDates::GetNextEventEndDateTime(theContest);
        SetLabel("Left", isLastDay ? Text("EVENT_ENDS_IN") + " " + time : *row.info ? Text(row.info, {time}) : "");
    }
    void Update() override {
        PopupMenuUI::Update();
        if (tweenState == MenuTweenState::Hidden) return;
        LookAtTheDate();
        BrindleTime::Get() >= end ? Choose() : ShowTime();
        const float bob = std::abs(float(std::sin(Clock::unscaledTime * 5)));
        FindGameObject("Total/Sign/Icon")->rectangle->SetAnchoredPosition({0, -12 * bob});
    }
    DateTime end;  // when the view has to be chosen again
    std::array<CardMotion, 2> motions;
    float gap = 0;  // between the cards
    Tween apart, pulse;

    // --- What the player does
    void Act() {
        switch (view) {
            case Edit: return ContestEntry::Confirm(body, face, Me().myBestSetEntry != nullptr);
            case Entered: isChanging = true; return Choose();
            case Won:
                GenericClaimPopupUI::Show({.item = outcome->trophy, .positiveText = Text("CLAIM"), .hasFanfare = true});
                ScreenParticles::Play(FindGameObject(CardPath(0)), "BestSetTrophy");
                [[fallthrough]];
            case OtherWonAndI:
                if (outcome->gems > 0)
                    GenericClaimPopupUI::Show({.reward = RewardClaimType::Gems,
                                               .amount = outcome->gems,
                                               .positiveText = Text("CLAIM"),
                                               .hasFanfare = true});
                [[fallthrough]];
            case OtherWon: outcome.reset(); return Choose();
            default: return;
        }
    }
    void AskForPair() {
        LoadingScreenController::ShowLoading(Text("LOADING"), {.fullScreen = false});
        OutgoingMessages::SendBestSetGetEntryPairMessage();
    }
    void VoteFor(int card) {
        const Entry entry = Me().lastRandomizedBestSets[std::size_t(card)];
        if (view != Vote || !entry) return;
        AudioManager::Play(SoundType::BestSetCardSelect);
        for (const int i : {0, 1}) motions[std::size_t(i)].Leave(i == card);
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendBestSetCastVoteMessage(entry->id);
    }
};
const ScreenMaker<TheBestSetUI> ENTRY{Screen::TheBestSetUI};
const BlockButton ENTRY{{BlockType::BestSetPhotoBooth}, {.picture = "Camera", .screen = Screen::TheBestSetUI}};

void ChooseAnew() {
    if (TheBestSetUI* screen = ShownScreen<TheBestSetUI>()) screen->Choose();
}
Entry EntryIn(const BSONObject& message, const char* key) {
    const BSONValue* entry = message.Find(key);
    return entry && entry->valueType() == BSONValue::ValueType::Object
               ? std::make_shared<BestSetEntryData>(entry->objectValue())
               : nullptr;
}

// --- The server's answers

void HandleEntry(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) return TellWhyNot("ERROR", Text("OOPS_ERROR"));
    const int gems = std::max(0, Get(message, NetStrings::GemAmount, 0));
    if (gems > 0) {
        Me().UseGemsIfPossible(gems);
        MetriskAnalytics::TrackInAppPurchase("TheBestSetEntry", "bestSetEntry", 1, gems, "Gem");
    }
    MetriskAnalytics::TrackBestSetSubmit(gems > 0 ? "entry" : "update", EventDates::GetCurrentTheBestSetTheme());
    Me().UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(ContestEntry::Sent()));
    if (TheBestSetUI* screen = ShownScreen<TheBestSetUI>()) screen->HasEntered();
    ChooseAnew();
}
void HandlePair(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    std::vector<Entry> pair;
    if (const BSONValue* list = message.Find(NetStrings::bestSetRawDataArray);
        list && Get(message, NetStrings::Success, false))
        for (const char* key : {"D0", "D1"})
            if (Entry entry = EntryIn(list->objectValue(), key)) pair.push_back(entry);
    Me().SetLastRandomizedBestSets(pair);
    if (TheBestSetUI* screen = ShownScreen<TheBestSetUI>())
        pair.size() == 2 ? screen->HasPair() : screen->Fail("OOPS", Text("THE_BEST_SET_LOAD_PAIR_FAIL"));
}
void HandleVote(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) {
        if (TheBestSetUI* screen = ShownScreen<TheBestSetUI>()) screen->Fail("ERROR", Text("OOPS_ERROR"));
        return;
    }
    Me().AddBestSetVoteCast();
    Me().SetLastRandomizedBestSets({});
    MetriskAnalytics::TrackBestSetVote();
    ChooseAnew();
}
void HandleLastWinner(const BSONObject& message) {
    Me().SetLastKnownBestSetWinner(EntryIn(message, NetStrings::bestSetRawData));
    if (Me().currentWorldType == WorldType::VantoraStation) Contest::SetBestSetTrophyText(*Me().lastKnownBestSetWinner);
    ChooseAnew();
}

void HandleResult(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, false)) {
        if (Get(message, NetStrings::ClearPending, false)) Me().ClearBestSetData();
        TheBestSetUI* screen = ShownScreen<TheBestSetUI>();
        if (!screen) return;
        if (!message.ContainsKey(NetStrings::InventoryFULL))
            return screen->Fail("OOPS", Text(Get(message, NetStrings::ErrorReason, std::string("OOPS_ERROR"))));
        constexpr BlockType trophy = BlockType::BestSetTrophy;  // the prize that there is no room for
        return screen->Fail("INVENTORY_FULL_SHORT",
                            Me().GetCount(InventoryKey(trophy)) > 0
                                ? Text("STACK_OF_ITEM_FULL_SHORT", {TextManager::GetBlockTypeName(trophy)})
                                : Text("INVENTORY_FULL_LONG"));
    }
    Outcome news{
        .player = Me().playerId, .winner = EntryIn(message, NetStrings::bestSetRawData), .own = Me().myBestSetEntry};
    news.gems = std::max(0, Get(message, NetStrings::GemAmount, 0));
    if (const BSONValue* prize = message.Find(NetStrings::CollectableData)) {
        const CollectableData trophy(prize->objectValue());
        news.trophy = trophy.GetInventoryKey();
        Me().AddItemToInventory(news.trophy, trophy.amount, trophy.inventoryData);
    }
    if (news.gems > 0) {
        Me().AddGems(news.gems);
        MetriskAnalytics::TrackGemClaim(news.trophy.IsNone() ? "bestSetVotePrize" : "bestSetWinPrize", news.gems);
    }
    std::vector<std::int32_t> percentages;
    BSONFields::Reading(message)(NetStrings::bestSetEntryPercentages, percentages);
    // Percentages are only shown for the last contest, and only if the next one begins within a day.
    const bool isFresh = news.winner && news.winner->entryTicks >= EventDates::GetPreviousTheBestSetStartTime().ticks &&
                         EventDates::GetTheBestSetStartTime(true) - BrindleTime::Get() <= TimeSpan::FromHours(24);
    if (isFresh && percentages.size() == 2) news.percentage = percentages[0], news.ownPercentage = percentages[1];
    if (!news.winner || Get(message, NetStrings::ClearPending, false)) Me().ClearBestSetData();
    if (!news.own) news.own = std::make_shared<BestSetEntryData>(OwnOutfit(AnimationNames::Idle, AnimationNames::None));
    if (news.winner) outcome = news;
    if (news.winner && !news.trophy.IsNone()) AudioManager::Play(SoundType::BestSetWin);
    ChooseAnew();
}
const MessageTable ENTRY{{"BSuE", Needs::World, HandleEntry},
                         {"BSe", Needs::World, HandlePair},
                         {"BCV", Needs::World, HandleVote},
                         {"BSW", Needs::World, HandleLastWinner},
                         {"BSPe", Needs::World, HandleResult}};
}  // namespace
