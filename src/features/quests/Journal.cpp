// The journal: the player's quests, and the achievements. All rows have the same layout, so each kind only fills in an
// Entry.
#include <cmath>
#include <numbers>

#include "base/Settings.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Web.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "features/clans/Clans.h"
#include "features/quests/QuestPieces.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/QuestGivers.h"
#include "model/player/PlayerData.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/QuestRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr const char* hub = "VANTORASTATION";
constexpr const char *green = "ui/buttons/GreenButton", *blue = "ui/buttons/BlueButton";

struct Entry {
    const Sprite* icon = nullptr;
    std::string title, text;
    int have = 0, need = 0;  // no bar if `need` is 0
    ShownPrize prize;
    std::string button;  // no button if empty
    const char* buttonPicture = blue;
    std::function<void()> press;
    bool hasNews = false;
    int stars = 0, goldenStars = 0;  // for an achievement whose button has nothing to do
    bool isOver = false;             // nothing is left to win
    Color color = Color::white;
    const DailyQuest* quest = nullptr;
};
const Color ofTutorial = Color::FromBytes(214, 240, 190), ofClan = Color::FromBytes(206, 222, 255),
            ofStory = Color::FromBytes(255, 226, 180), ofCompleted = Color::FromBytes(226, 214, 190);

// --- Quests

// The clan's world may have to be requested from the server. The open journal goes there as soon as it is known.
bool isOnWayToClanWorld = false;
void GoToClanWorld() {
    const std::string world = ClanListUI::GetClanWorld();
    isOnWayToClanWorld = world.empty();
    isOnWayToClanWorld ? OutgoingMessages::SendRequestMyClanDataMessage(Me().clanId) : WarpToWorld(world);
}

// The first quests are explained and completed here; the others are completed where they were taken.
Entry EntryOf(const std::shared_ptr<DailyQuest>& quest, RepeatingQuestsType type) {
    const DailyQuestStep* step = quest->Step();
    const bool isDone = quest->IsQuestCompleted(), isOfClan = type == RepeatingQuestsType::ClanQuestPersonal;
    Entry entry{.icon = IconOf(*quest),
                .title = step ? step->title : quest->name,
                .text = step ? step->description : "",
                .have = isDone ? quest->GetProgressMaxValue() : quest->GetProgressCurrentValue(),
                .need = quest->GetProgressMaxValue(),
                .prize = PrizeOf(*quest),
                .hasNews = isDone,
                .quest = quest.get()};
    if (quest->isTutorialQuest) {
        entry.color = ofTutorial;
        entry.button = Text(isDone ? "COMPLETE" : "QUEST_INFO");
        entry.buttonPicture = isDone ? green : blue;
        entry.press = [quest, type] {
            DailyQuestNPCUI::OpenAboveOthers(quest, type);
            if (Tutorial::IsUnderWay()) Tutorial::Advance();
        };
    } else if (isOfClan) {
        entry.color = ofClan;
        entry.button = Text("CLAN_WORLD");
        entry.buttonPicture = green;
        entry.press = GoToClanWorld;
    } else {
        entry.button = Text(hub);
        entry.press = [] { WarpToWorld(hub); };
    }
    return entry;
}

Entry EntryOfEmptySlot(const DailyQuestHolder& slot, RepeatingQuestsType type) {
    const TimeSpan wait = slot.nextTimeSlotIsAvailable - BrindleTime::Get();
    const bool isFree = wait.ticks <= 0, isOfClan = type == RepeatingQuestsType::ClanQuestPersonal;
    Entry entry{.icon = isFree ? UISpriteStorage::GetDailyQuestSprite(DailyQuestIcon::Default)
                               : UISpriteStorage::Find("quests", "Waiting"),
                .title = Text(!isFree    ? "NEW_QUEST_IN"
                              : isOfClan ? "QUEST_AVAILABLE"
                                         : "NEW_QUEST_AVAILABLE"),
                .text = isFree ? "" : TextManager::ParseTimespan(wait),
                .hasNews = isFree,
                .color = isOfClan ? ofClan : Color::white};
    if (!isFree) return entry;
    entry.button = Text(isOfClan ? "CLAN_WORLD" : "QUEST_WORLD");
    entry.buttonPicture = isOfClan ? green : blue;
    entry.press = isOfClan ? GoToClanWorld : [] { WarpToWorld(hub); };
    return entry;
}

std::optional<Entry> EntryOf(const Quest& quest, const QuestGiver& giver) {
    const QuestGiverPhase* phase = giver.isSimpleQuest ? nullptr : giver.GetPhaseInfo(quest.phase);
    const bool isHappening = phase && (phase->eventRequirement == WorldRandomEventType::None ||
                                       PlayerPresenter::Current().IsEventActiveInWorld(phase->eventRequirement));
    if (!isHappening || quest.currentPhaseState != PhaseState::OnGoing) return std::nullopt;
    constexpr std::pair<const char*, WorldType> worlds[] = {{"Leprechaun1", WorldType::LeprechaunCave},
                                                            {"Summer", WorldType::SummerQuest},
                                                            {"SuperHero", WorldType::SuperHero}};
    const auto* found = std::ranges::find(worlds, quest.id, &std::pair<const char*, WorldType>::first);
    const std::string world = found == std::end(worlds) ? hub : ConfigData::GetWorldNameFromWorldType(found->second);
    Entry entry{.icon = UISpriteStorage::GetEventQuestSprite(quest.id),
                .title = phase->GetStartTitle(),
                .text = phase->GetShortDescription(),
                .prize = PrizeOf(*phase),
                .button = Text(world == hub ? hub : "QUEST_WORLD"),
                .press = [world] { WarpToWorld(world); },
                .hasNews = phase->IsReadyToGoOn(Me()),
                .color = ofStory};
    if (!phase->completeRequirements.empty()) {
        const QuestItem& wanted = phase->completeRequirements[0];
        entry.have = wanted.itemType == QuestItemType::GEM ? Me().gems : Me().GetCount(wanted.Key());
        entry.need = wanted.amount;
    }
    return entry;
}

// Completed first quests come first, then the one that leads to the daily ones. During the tutorial that one is at the
// top, as the others can't be rewarded yet.
int PlaceOf(const std::shared_ptr<DailyQuest>& quest) {
    const DailyQuestStep* step = quest->Step();
    const bool leadsOn = step && step->extraArgs == ExtraArgsType::Daily_Quest;
    if (leadsOn && !Me().HasCompletedIntroTutorial()) return 0;
    return quest->IsQuestCompleted() ? 1 : leadsOn ? 2 : 3;
}

std::vector<Entry> EntriesOfQuests() {
    std::vector<Entry> entries;
    const auto first = Me().GetTutorialQuests();
    std::vector<std::shared_ptr<DailyQuest>> sorted(first.begin(), first.end());
    std::ranges::stable_sort(sorted, {}, PlaceOf);
    for (const auto& quest : sorted) entries.push_back(EntryOf(quest, RepeatingQuestsType::DailyQuest));

    // Characters that collect forever come last.
    const auto addStories = [&](bool permanent) {
        for (const Quest& quest : Me().currentQuests) {
            const QuestGiver* giver = QuestGivers::GetQuestGiver(quest.id);
            if (!giver || giver->IsPermanentQuest() != permanent) continue;
            if (auto entry = EntryOf(quest, *giver)) entries.push_back(std::move(*entry));
        }
    };
    const auto addSlots = [&](const auto& slots, RepeatingQuestsType type) {
        for (const DailyQuestHolder& slot : slots)
            entries.push_back(slot.currentQuest ? EntryOf(slot.currentQuest, type) : EntryOfEmptySlot(slot, type));
    };
    addStories(false);
    const auto& daily = Me().dailyQuests;
    if (first.empty() || std::ranges::any_of(daily, [](const auto& slot) { return slot.currentQuest != nullptr; }))
        addSlots(daily, RepeatingQuestsType::DailyQuest);
    if (Me().IsInClan() && Settings::Device().GetInt(ConfigData::clanQuestBotExistsKey) == 1)
        addSlots(Me().clanQuestsPersonal, RepeatingQuestsType::ClanQuestPersonal);
    addStories(true);
    return entries;
}

// --- Achievements

// The page of achievements that reward a visit; empty if its address isn't known.
std::string PageOf(Achievement achievement) {
    return achievement == Achievement::Youtube     ? ConfigData::youtubeLink
           : achievement == Achievement::Instagram ? ConfigData::instagramLink
                                                   : "";
}
bool IsFullyClaimed(Achievement achievement) {
    return Me().achievementState.GetLastRewardLevelClaimed(achievement) >=
           AchievementState::GetAchievementMaxLevel(achievement);
}

void Claim(Achievement achievement, int level) {
    LoadingScreenController::ShowLoading(Text("LOADING_FETCHING_PRIZE"), {.fullScreen = false});
    OutgoingMessages::SendClaimAchievementReward(achievement, level);
}

Entry EntryOf(Achievement achievement) {
    const auto shown = [&](int amount) { return AchievementState::InUnitOfDescription(achievement, amount); };
    const AchievementState& state = Me().achievementState;
    const int last = AchievementState::GetAchievementMaxLevel(achievement),
              claimed = state.GetLastRewardLevelClaimed(achievement), level = std::min(claimed + 1, last),
              need = shown(AchievementState::GetAmountRequirementForLevel(achievement, level));
    const bool isOver = claimed >= last, isClaimable = state.CanClaimReward(achievement, level),
               isSecret = !isOver && (achievement == Achievement::Secret1 || achievement == Achievement::Secret2);
    Entry entry{.icon = UISpriteStorage::GetAchievementIcon(achievement),
                .title = TextManager::GetAchievementTitle(achievement, isSecret),
                .text = FillIn(TextManager::GetAchievementDescription(achievement, isSecret),
                               {TextManager::SeparateThousandsWithSpaces(need)}),
                .have = isOver || isClaimable ? need : shown(state.GetAchievementAmount(achievement)),
                .need = need,
                .stars = last,
                .goldenStars = claimed,
                .isOver = isOver,
                .color = isOver ? ofCompleted : Color::white};
    if (isOver) return entry;
    if (const auto reward = AchievementState::GetReward(achievement, level)) entry.prize = PrizeOf(*reward);
    if (isClaimable) {
        entry.button = Text("CLAIM");
        entry.buttonPicture = green;
        entry.hasNews = true;
        entry.press = [achievement, level] {
            NimbusAnalyticsHelper::TrackAchievementClaimed(achievement, level);
            Claim(achievement, level);
        };
    } else if (const std::string page = PageOf(achievement); !page.empty()) {
        entry.button = Text("VISIT");
        entry.press = [achievement, page] {
            OutgoingMessages::SendClientTriggerAchievement(achievement, 1);
            Web::OpenInBrowser(page);
        };
    } else if (achievement == Achievement::SteamLogin) {
        entry.button = Text("COMPLETE");
        entry.press = [] { InfoPopupUI::Say(Text("X_ONLY", {Text("STEAM")}), Text("PLAY_ON_STEAM_ACHIEVEMENT")); };
    }
    return entry;
}

// Achievements that are quickly done come first. The last ones are completed, or reward a visit to an unknown page.
std::vector<Achievement> SortedAchievements() {
    using enum Achievement;
    const auto place = [](Achievement achievement) {
        const bool hasNoPage = (achievement == Instagram || achievement == Youtube) && PageOf(achievement).empty();
        return IsFullyClaimed(achievement) || hasNoPage ? 2 : AchievementState::IsClientTriggered(achievement) ? 0 : 1;
    };
    std::vector<Achievement> sorted;
    for (int i = 1; i < AchievementState::count; i++) sorted.push_back(Achievement(i));
    std::ranges::stable_sort(sorted, {}, place);
    return sorted;
}

// --- The screen

bool opensWithQuests = true;
Achievement scrollsTo = Achievement::Total;
const DailyQuest* scrollsToQuest = nullptr;

class Journal : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        if (Me().HasCompletedIntroTutorial()) Press([this] { Close(); });
    }
    void Update() override;
    void LetStarFly(Achievement achievement);

private:
    void Choose(bool quests);
    void Refresh();
    void ShowEntry(Node& row, const Entry& entry);
    void ShowSum();
    void ShowTabs();
    void ScrollToNews();
    // Not earlier, as the rows have no positions while the window grows.
    void ShowCompleted() override {
        PopupMenuUI::ShowCompleted();
        ScrollToNews();
    }

    Routine FlyStar(Vector2 from);

    RoutineHandle starFlight;
    std::vector<Achievement> achievements;  // in the order of the rows, which stays the same while the journal is open
    std::int64_t shownSecond = 0;
};
const ScreenMaker<Journal> ENTRY{Screen::AchievementsUI};

void Journal::FindOwnComponents() {
    OnPress("NegativeButton", &Journal::HardwareBackButtonPressed);
    for (const bool quests : {true, false})
        OnPress(quests ? "Tabs/Quests" : "Tabs/Achievements", [this, quests] { Choose(quests); });
    questsChanged.Add(this, [this] {
        if (tweenState != MenuTweenState::Hidden) Refresh();
    });
}

void Journal::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    isOnWayToClanWorld = false;
    Choose(opensWithQuests);
}

void Journal::Choose(bool quests) {
    StopRoutine(starFlight);
    FindGameObject("FlyingStar")->SetActive(false);
    opensWithQuests = quests || !Me().HasCompletedIntroTutorial();
    if (opensWithQuests)
        PlayerData::tutorialQuestNotificationShownThisSession = true;
    else
        achievements = SortedAchievements();
    Refresh();
    FindComponent<ScrollView>("List")->ShowTop();
    if (tweenState == MenuTweenState::Visible) ScrollToNews();
}

// Empty slots count down.
void Journal::Update() {
    PopupMenuUI::Update();
    if (isOnWayToClanWorld && !ClanListUI::GetClanWorld().empty()) GoToClanWorld();
    const std::int64_t second = BrindleTime::Get().ticks / TimeSpan::FromSeconds(1).ticks;
    if (tweenState == MenuTweenState::Visible && std::exchange(shownSecond, second) != second && opensWithQuests)
        Refresh();
}

void Journal::Refresh() {
    std::vector<Entry> entries;
    if (opensWithQuests) {
        entries = EntriesOfQuests();
    } else {
        for (const Achievement achievement : achievements) entries.push_back(EntryOf(achievement));
    }
    RowsOf("List/Row").Show(int(entries.size()), [&](Node& row, int i) { ShowEntry(row, entries[std::size_t(i)]); });
    ShowSum();
    ShowTabs();
}

void Journal::ShowEntry(Node& row, const Entry& entry) {
    row.GetComponent<Image>()->color = entry.color;
    FindComponent<Image>(&row, "Icon")->sprite = entry.icon;
    FindComponent<Label>(&row, "Title")->SetText(entry.title);
    FindComponent<Label>(&row, "Text")->SetText(entry.text);
    ShowPrize(FindGameObject(&row, "Prize"), entry.prize);
    FindGameObject(&row, "Completed")->SetActive(entry.isOver);
    Node* bar = FindGameObject(&row, "Progress");
    bar->SetActive(entry.need > 0);
    ShowProgress(bar, entry.have, entry.need);

    const bool hasButton = !entry.button.empty();
    Rows::OnPress(row, "Button", entry.press)->node->SetActive(hasButton);
    FindComponent<Image>(&row, "Button")->SetSprite(entry.buttonPicture);
    FindComponent<Label>(&row, "Button/Text")->SetText(entry.button);
    FindGameObject(&row, "Button/News")->SetActive(entry.hasNews);
    Node* stars = FindGameObject(&row, "Stars");
    stars->SetActive(!hasButton && entry.stars > 0);
    for (int i = 0; i < stars->ChildCount(); i++) {
        stars->Child(i)->SetActive(i < entry.stars);
        stars->Child(i)->GetComponent<Image>()->sprite = UISpriteStorage::GetAchievementSprite(
            i < entry.goldenStars ? AchievementSprite::StarGold : AchievementSprite::StarEmpty);
    }
}

// The stars of all achievements together bring further prizes.
void Journal::ShowSum() {
    const AchievementState& state = Me().achievementState;
    const int claimed = state.GetTotalAchievementsClaimed(), all = AchievementState::GetTotalAchievementsCount(),
              level = state.GetLastRewardLevelClaimed(Achievement::Total) + 1,
              next = AchievementState::GetAmountRequirementForLevel(Achievement::Total, level);
    const bool hasNext = level <= AchievementState::GetAchievementMaxLevel(Achievement::Total),
               isClaimable = !opensWithQuests && hasNext && claimed >= next;
    const std::string quests =
        TextManager::SeparateThousandsWithSpaces(Me().GetStatistic(StatisticsKey::QuestsCompleted));
    SetLabel("Sum/Text",
             Text("TOTAL_COMPLETED") + ": " + (opensWithQuests ? quests : fmt::format("{} / {}", claimed, all)));
    const std::string text = claimed >= all
                                 ? Text("ALL_X_ACHIEVEMENTS_COMPLETED", {std::to_string(all)})
                                 : Text("ACHIEVEMENT_PRIZE_PROGRESS", {std::to_string(claimed), std::to_string(next)});
    FindGameObject("Sum/Next")->SetActive(!opensWithQuests && !isClaimable && (hasNext || claimed >= all));
    FindGameObject("Sum/Star")->SetActive(!opensWithQuests);
    SetLabel("Sum/Next", text);
    SetLabel("Sum/Claim/Text", Text("CLAIM_ACHIEVEMENT_LEVEL_X_PRIZE", {std::to_string(next)}));
    Rows::OnPress(*node, "Sum/Claim", [level] { Claim(Achievement::Total, level); })->node->SetActive(isClaimable);
    const bool isNothingLeft = state.HasClaimedAllRewards() && !(hasNext && claimed >= next);
    AchievementsUI::areClaimed = isNothingLeft;
}

void Journal::ShowTabs() {
    const auto show = [this](const char* tab, bool isChosen, bool hasNews) {
        FindComponent<Image>(tab)->SetSprite(isChosen ? "ui/tab-chosen" : "ui/tab");
        FindGameObject(std::string(tab) + "/Notification")->SetActive(hasNews && !isChosen);
    };
    show("Tabs/Quests", opensWithQuests, Me().IsQuestNotificationNeeded());
    show("Tabs/Achievements", !opensWithQuests, !AchievementsUI::HaveAchievementsBeenClaimed());
}

// Scrolls to the requested quest or achievement, or to the first with a reward to claim.
void Journal::ScrollToNews() {
    const Rows& rows = RowsOf("List/Row");
    const Achievement wanted = std::exchange(scrollsTo, Achievement::Total);
    const DailyQuest* wantedQuest = std::exchange(scrollsToQuest, nullptr);
    const std::vector<Entry> quests = wantedQuest ? EntriesOfQuests() : std::vector<Entry>();
    const auto isMeant = [&](int i) {
        if (wantedQuest) return i < int(quests.size()) && quests[std::size_t(i)].quest == wantedQuest;
        return opensWithQuests || wanted == Achievement::Total ? FindGameObject(rows[i], "Button/News")->IsActiveSelf()
                                                               : achievements[std::size_t(i)] == wanted;
    };
    int found = 0;
    while (found < rows.Count() && !isMeant(found)) found++;
    if (found == rows.Count()) return;
    ForceLayout(node->rectangle);
    FindComponent<ScrollView>("List")->ScrollTo(rows[found]->rectangle);
}

void Journal::LetStarFly(Achievement achievement) {
    const auto found = std::ranges::find(achievements, achievement);
    if (opensWithQuests || found == achievements.end()) return;
    Node* row = RowsOf("List/Row")[int(found - achievements.begin())];
    if (!row) return;
    StopRoutine(starFlight);
    starFlight = StartRoutine(FlyStar(FindGameObject(row, "Stars")->rectangle->OnScreen().Center()));
}

// The star flies in an arc, turning once. Where it lands, the next star swells, or the button of the prize that it has
// completed.
Routine Journal::FlyStar(Vector2 from) {
    constexpr float pause = 0.25f, seconds = 1;
    const Vector2 bend = Vector2{350, 150} * globalScaleFactor();
    co_await Wait::Seconds(pause);
    Node *star = FindGameObject("FlyingStar"), *target = FindGameObject("Sum/Star");
    star->SetActive(true);
    for (float time = 0; time < seconds; time += Clock::deltaTime) {
        const float way = time / seconds;
        const Vector2 to = target->rectangle->OnScreen().Center();
        star->SetPosition(from + (to - from) * way + bend * std::sin(way * std::numbers::pi_v<float>));
        star->SetLocalRotation(way * 360);
        co_await Wait::NextFrame();
    }
    star->SetActive(false);
    AudioManager::Play(SoundType::StarHit);
    ScreenParticles::Play(target, "PrizeClaimed");
    Node* claim = FindGameObject("Sum/Claim");
    const bool isComplete = claim->IsActiveSelf();
    Node* swelling = isComplete ? claim : target;
    const float size = isComplete ? 1.05f : 1.5f;
    swelling->SetLocalScale({1, 1});
    Tweens::Scale(swelling, {size, size}, 0.3f).With(Ease::QuadOut).PingPong();
}
}  // namespace

void LetStarFly(Achievement achievement) {
    auto* journal = MadeScreen<Journal>();
    if (journal) journal->LetStarFly(achievement);
}

void AchievementsUI::SetupAchievementsUI(bool openToQuestsTab, Achievement scrollTo, const DailyQuest* scrollToQuest) {
    opensWithQuests = openToQuestsTab;
    scrollsTo = scrollTo;
    scrollsToQuest = scrollToQuest;
}
