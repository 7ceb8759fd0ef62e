// The contest for the best outfit, as players go through it: an entry, votes, and who has won. A table says what each
// view has; the answers of the server change the player's record, also when the screen is closed.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "features/contest/Cards.h"
#include "features/contest/Contest.h"
#include "features/contest/Views.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Expressions.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/ExpressionRights.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/WorldListRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

namespace {
using enum ContestView;
using Entry = std::shared_ptr<BestSetEntryData>;
constexpr int votesADay = 25, votesForOne = 25;

struct Row {
    ContestView view;
    const char *title, *info;  // what the time that is left is for
    const char* button;        // the second one, if any
    bool hasCounter = false;
};
constexpr Row rows[] = {{NoContest, "THE_BEST_SET", "EVENT_OVER_NEXT_IN", ""},
                        {Edit, "BEST_SET_ENTRY", "ENTRY_TIME_ENDS_IN", "BUTTON_SUBMIT"},
                        {Entered, "BEST_SET_ENTRY", "ENTRY_TIME_ENDS_IN", "BUTTON_CHANGE"},
                        {Vote, "BEST_SET_WHICH", "VOTING_TIME_ENDS_IN", "", true},
                        {OutOfVotes, "OUT_OF_VOTES", "THE_BEST_SET_OUT_OF_VOTES_INFO", "", true},
                        {Won, "BEST_SET_WINNER", "", "BUTTON_CLAIM_PRIZE"},
                        {OtherWon, "BEST_SET_WINNER", "", "NEXT"},
                        {OtherWonAndI, "BEST_SET_WINNER", "", "BUTTON_CLAIM_PRIZE"},
                        {ResultWanted, "THE_BEST_SET", "LOADING", ""},
                        {WinnerWanted, "THE_BEST_SET", "LOADING", ""}};

// The last contest's result, until the player has seen it.
struct Outcome {
    Entry winner, own;
    int gems = 0, percentage = 0, ownPercentage = 0;
    InventoryKey trophy;
};
std::optional<Outcome> outcome;

class TheBestSetUI : public PopupMenuUI {
public:
    void Choose() {
        ContestView wanted = isChanging ? Edit : ChooseContestView(Me());
        if (outcome) wanted = !outcome->trophy.IsNone() ? Won : outcome->gems > 0 ? OtherWonAndI : OtherWon;
        if (isChanging && !EventDates::IsTheBestSetEntryPhaseRunning())
            isChanging = false, wanted = ChooseContestView(Me());
        view = wanted;
        end = EndOfContestView(view);
        if (view == ResultWanted) OutgoingMessages::SendGetPersonalBestSetEndResultMessage();
        if (view == WinnerWanted) OutgoingMessages::SendGetLatestBestSetWinnerMessage();
        if (view == Vote && !Me().lastRandomizedBestSets[0]) AskForPair();
        ShowView();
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

    void FindOwnComponents() override {
        OnPress("NegativeButton", &TheBestSetUI::Close);
        OnPress("PositiveButton", &TheBestSetUI::Act);
        OnPress("Info", [] {
            Ask({.topic = Text("THE_BEST_SET"),
                 .body = Text("THE_BEST_SET_FULL_INFO"),
                 .look = Question::Look::LongText});
        });
        for (const int i : {0, 1}) OnPress(CardPath(i) + "/Vote", [this, i] { VoteFor(i); });
    }
    static std::string CardPath(int card) { return "Cards/" + std::to_string(card + 1); }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        isChanging = false;
        FindExpressions();
        Choose();
    }
    // Locked ones stand behind the others.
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
        const bool hasButton = *row.button != 0;
        FindGameObject("PositiveButton")->SetActive(hasButton);
        FindGameObject("NegativeButton")->rectangle->SetAnchoredPosition({hasButton ? -20.0f : 220.0f, 48});
        FindGameObject("Cards/Editor")->SetActive(view == Edit);
        FindGameObject("Counter")->SetActive(row.hasCounter);
        ShowCards();
        if (view == Edit) ShowEditor();
        const int votes = Me().bestSetDailyVotesCount, all = Me().bestSetTotalVotesCount;
        FindComponent<Progressbar>("Counter/Bar")->SetProgress(float(std::min(votes, votesADay)) / votesADay);
        SetLabel("Counter/Bar/Text", fmt::format("{}/{}", votes, votesADay));
        SetLabel("Counter/Title", view == OutOfVotes && all >= votesForOne
                                      ? "+" + Text("BEST_SET_UPVOTE_LABEL", {std::to_string(all / votesForOne)})
                                      : Text("BEST_SET_TODAYS_VOTES"));
        ShowTime();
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
        const auto cards = CardsOfView();
        std::string theme;
        for (int i = 0; i < int(cards.size()); i++) {
            const auto& [entry, ribbon, below, isToVote] = cards[std::size_t(i)];
            Node* card = FindGameObject(CardPath(i));
            card->SetActive(entry != nullptr);
            if (!entry) continue;
            if (theme.empty()) theme = ThemeOf(*entry);
            ShowOutfit(*FindComponent<Figure>(card, "Figure"), *entry);
            FindGameObject(card, "Ribbon")->SetActive(!ribbon.empty());
            FindComponent<Label>(card, "Ribbon/Text")->SetText(ribbon);
            FindComponent<Label>(card, "Name")->SetText(below);
            FindGameObject(card, "Vote")->SetActive(isToVote);
        }
        SetLabel("Theme", theme);
    }
    void ShowEditor() {
        const auto show = [this](const char* path, const std::vector<AnimationNames>& all, AnimationNames& chosen) {
            RowsOf(path).Show(int(all.size()), [&, this](Node& cell, int i) {
                const AnimationNames expression = all[std::size_t(i)];
                const bool isMine = HasExpression(Me(), expression);
                const bool isIdle = expression == AnimationNames::Idle;  // that has no picture
                FindComponent<Image>(&cell, "Icon")->sprite =
                    UISpriteStorage::GetExpression(isIdle ? AnimationNames::FaceContent : expression, false);
                FindGameObject(&cell, "Locked")->SetActive(!isMine);
                cell.GetComponent<Image>()->SetSprite(expression == chosen ? "ui/hud/ButtonPressed" : "ui/hud/Button");
                Rows::OnPress(cell, "", [this, &chosen, expression, isMine] {
                    if (!isMine) return;
                    chosen = expression;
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
        const std::string time =
            end == DateTime::MaxValue() ? "" : TextManager::ParseTimespan(left, 2, true, true, true, true);
        SetLabel("Left", *row.info ? Text(row.info, {time}) : "");
    }
    void Update() override {
        PopupMenuUI::Update();
        if (tweenState == MenuTweenState::Hidden) return;
        const DateTime now = BrindleTime::Get();
        if (now.Date() != day) {  // a new day has votes of its own
            if (day != DateTime()) Me().bestSetDailyVotesCount = 0;
            day = now.Date();
        }
        now >= end ? Choose() : ShowTime();
    }
    DateTime day, end;  // of the votes that are counted; and when the view has to be chosen anew

    // --- What the player does
    void Act() {
        switch (view) {
            case Edit: return ContestEntry::Confirm(body, face, Me().myBestSetEntry != nullptr);
            case Entered: isChanging = true; return Choose();
            case Won:
                GenericClaimPopupUI::Show({.item = outcome->trophy, .positiveText = Text("CLAIM"), .hasFanfare = true});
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
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendBestSetCastVoteMessage(entry->id);
    }
};
const ScreenMaker<TheBestSetUI> ENTRY{Screen::TheBestSetUI};
const BlockButton ENTRY{{BlockType::BestSetPhotoBooth}, {.picture = "Camera", .screen = Screen::TheBestSetUI}};

TheBestSetUI* Shown() {
    const RootUI* screens = ControllerHelper::rootUI;
    auto* screen = screens ? dynamic_cast<TheBestSetUI*>(screens->GetMenufromCache(Screen::TheBestSetUI)) : nullptr;
    return screen && screen->tweenState != MenuTweenState::Hidden ? screen : nullptr;
}
void ChooseAnew() {
    if (TheBestSetUI* screen = Shown()) screen->Choose();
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
        MetriskAnalytics::TrackInAppPurchase("TheBestSetEntry", "TheBestSetEntry", 1, gems, "Gem");
    }
    MetriskAnalytics::TrackBestSetSubmit(gems > 0 ? "entry" : "update", EventDates::GetCurrentTheBestSetTheme());
    Me().UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(ContestEntry::Sent()));
    if (TheBestSetUI* screen = Shown()) screen->HasEntered();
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
    if (pair.size() == 2) {
        AudioManager::Play(SoundType::BestSetCardAppear);
        return ChooseAnew();
    }
    if (TheBestSetUI* screen = Shown()) screen->Fail("OOPS", Text("THE_BEST_SET_LOAD_PAIR_FAIL"));
}
void HandleVote(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) {
        if (TheBestSetUI* screen = Shown()) screen->Fail("ERROR", Text("OOPS_ERROR"));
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
        const bool isFull = message.ContainsKey(NetStrings::InventoryFULL);
        const std::string reason = Get(message, NetStrings::ErrorReason, std::string("OOPS_ERROR"));
        if (TheBestSetUI* screen = Shown())
            screen->Fail(isFull ? "INVENTORY_FULL" : "OOPS", Text(isFull ? "INVENTORY_FULL_LONG" : reason));
        return;
    }
    Outcome news{.winner = EntryIn(message, NetStrings::bestSetRawData), .own = Me().myBestSetEntry};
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
    if (percentages.size() == 2) news.percentage = percentages[0], news.ownPercentage = percentages[1];
    if (!news.winner || Get(message, NetStrings::ClearPending, false)) Me().ClearBestSetData();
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
