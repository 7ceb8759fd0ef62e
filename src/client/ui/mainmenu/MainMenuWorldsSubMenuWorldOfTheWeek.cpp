// The best worlds: those of the week, and those that players rated best in a week, a month, ever. A tag filters all.
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "features/worlds/Worlds.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/WorldListRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/WorldRecords.h"

namespace {
constexpr int longestList = 100;
constexpr float patience = 20;  // seconds, then the list counts as empty

struct Tab {
    const char *path, *text;
    const char* id;  // of the request and its answer
    TopListType period = TopListType::AllTime;
};
constexpr Tab tabs[] = {{"Tabs/World Of the Week", "TOPRATED_WOTW", "GWotW"},
                        {"Tabs/Week Top Rated", "TOPRATED_WEEKLY", "GTL", TopListType::SevenDays},
                        {"Tabs/Monthly Top Rated", "TOPRATED_MONTHLY", "GTL", TopListType::Month},
                        {"Tabs/All Time Top Rated", "TOPRATED_ALLTIME", "GTL", TopListType::AllTime}};

// What a rebuilt page has to remember.
struct Choice {
    const Tab* tab = &tabs[0];
    WorldTag tag = WorldTag::None;
    bool isFilterOpen = false;
};

bool IsUnseenWorldOfTheWeek(const std::string& name) {
    return StaticPlayer::IsWotwNotificationRequired() && ToUpper(name) == ToUpper(StaticPlayer::currentWotwName);
}

// A listed world ought to have ratings; if it turns out to have none, the server is told to update its lists.
void CheckRatingsOnArrival(const std::string& name) {
    NetworkClient* network = ControllerHelper::networkClient;
    if (!network) return;
    network->actionOnReadyToPlay.Add(network, [name] {
        const World* world = SessionState::world;
        if (!world || ToUpper(world->worldName) != ToUpper(name)) return;  // the player ended up elsewhere
        const float average = world->GetWorldRatingsAverage();
        if (world->GetWorldRatingsCount() == 0 || average < 0 || average > 5)
            OutgoingMessages::SendUpdateWorldRatingStatus();
    });
}

class TopRatedWorlds : public MainMenuSubPage {
public:
    void FindOwnComponents() override {
        first = Lasting<Choice>().tab, selectedTag = Lasting<Choice>().tag;
        OnPress("FilterButton", [this] { ShowFilter(!FindGameObject("FilterWindow")->IsActiveSelf()); });
        OnPress("FilterWindow/Show All Tags", [this] { SetTag(WorldTag::None); });
        // All tags but the last one, DynamicWorld.
        RowsOf("FilterWindow/Tags/Tag").Show(int(WorldTag::Clan), [this](Node& row, int i) {
            const auto tag = WorldTag(i + 1);
            FindComponent<Image>(&row, "Icon")->sprite = UISpriteStorage::GetTagSprite(tag);
            FindComponent<Label>(&row, "Text")->SetText(TextManager::GetWorldTagName(tag));
            Rows::OnPress(row, "", [this, tag] { SetTag(tag); });
        });
    }
    void SetLocalizedTexts() override {
        for (const Tab& tab : tabs) SetLabel(std::string(tab.path) + "/Text", Text(tab.text));
    }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        ShowFilter(std::exchange(Lasting<Choice>().isFilterOpen, false));
        OnTab(
            {tabs[0].path, tabs[1].path, tabs[2].path, tabs[3].path},
            [this](int tab) {
                if (tweenState == MenuTweenState::Visible && &tabs[tab] != chosen) Choose(tabs[tab]);
            },
            int(first - tabs));
        RowsOf("List/Row").Wait();
        FindGameObject("Empty")->SetActive(false);
        ShowSelectedTag();
    }
    void OnDestroy() override {
        const bool isSeen = tweenState == MenuTweenState::Visible;
        Lasting<Choice>() = {isSeen ? chosen : &tabs[0], selectedTag, isSeen && isFilterOpen};
        MainMenuSubPage::OnDestroy();
    }
    void HardwareBackButtonPressed() override {
        if (FindGameObject("FilterWindow")->IsActiveSelf()) return ShowFilter(false);
        MainMenuLogic::GetInstance()->BackButtonClicked();
    }

    void Take(const std::string& id, const std::vector<WorldBasicInfo>& worlds) {
        if (isWaiting && id == chosen->id) Show(worlds);  // otherwise it answers an earlier request, for another list
    }

protected:
    void ShowCompleted() override {
        MainMenuSubPage::ShowCompleted();
        Choose(*std::exchange(first, &tabs[0]));
    }

private:
    void Choose(const Tab& tab) {
        chosen = &tab;
        Request();
    }
    void Request();
    void Show(const std::vector<WorldBasicInfo>& worlds);
    void Fill(Node& row, const WorldBasicInfo& world, int rank);
    void Join(const std::string& name);
    void ShowFilter(bool on) { FindGameObject("FilterWindow")->SetActive(isFilterOpen = on); }
    void SetTag(WorldTag tag);
    void ShowSelectedTag();
    void EnableTabs(bool on) {
        for (const Tab& tab : tabs) FindComponent<Button>(tab.path)->interactable = on;
    }

    const Tab *first = &tabs[0], *chosen = first;
    WorldTag selectedTag = WorldTag::None;
    bool isWaiting = false, isFilterOpen = false;
    RoutineHandle patienceEnds;
    HoppingBadge unseen;
};
const ScreenMaker<TopRatedWorlds> ENTRY{Screen::MainMenuWorldsSubMenuWorldOfTheWeek};

void TopRatedWorlds::Request() {
    isWaiting = true;
    EnableTabs(false);
    FindGameObject("Empty")->SetActive(false);
    RowsOf("List/Row").Wait();
    StopRoutine(patienceEnds);
    patienceEnds = CallLater(patience, [this] { Show({}); });
    if (chosen->id == std::string_view("GTL"))
        OutgoingMessages::RequestTopList(chosen->period, selectedTag);
    else
        OutgoingMessages::SendGetWorldOfTheWeeks(selectedTag);
}

void TopRatedWorlds::Show(const std::vector<WorldBasicInfo>& worlds) {
    isWaiting = false;
    StopRoutine(patienceEnds);
    EnableTabs(true);
    unseen.Rest(nullptr);  // its row may now be another world's
    FindGameObject("Empty")->SetActive(worlds.empty());
    RowsOf("List/Row").Show(int(worlds.size()), [&](Node& row, int i) { Fill(row, worlds[std::size_t(i)], i + 1); });
    FindComponent<ScrollView>("List")->ShowTop();
}

void TopRatedWorlds::Fill(Node& row, const WorldBasicInfo& world, int rank) {
    const bool isRated = chosen->id == std::string_view("GTL");
    const DateTime honoured = world.worldOfTheWeekDate;
    const auto set = [&](const char* path, const std::string& text) {
        FindComponent<Label>(&row, path)->SetText(text);
    };
    row.GetComponent<Image>()->color = rank % 2 == 1 ? Color() : Color{0.93f, 0.88f, 0.82f};
    set("Rank", std::to_string(rank));
    set("Names/Name", world.worldName);
    set("Names/Owner", world.worldOwnerName);
    FindGameObject(&row, "Names/Owner")->SetActive(!world.worldOwnerName.empty());  // the name takes the middle
    FindComponent<Image>(&row, "Tag")->sprite = UISpriteStorage::GetTagSprite(world.worldTag);
    FindGameObject(&row, "Tag")->SetActive(world.worldTag != WorldTag::None);

    FindGameObject(&row, "Rating")->SetActive(isRated);
    set("Rating/Count", Text("TOPRATED_X_RATINGS", {std::to_string(world.ratingCount)}));
    set("Rating/Average", fmt::format("{:.1f}", world.ratingAverage));
    FindGameObject(&row, "Rating/WorldOfTheWeek")->SetActive(honoured > DateTime::MinValue());
    FindGameObject(&row, "Week")->SetActive(!isRated);
    set("Week", WeekText(honoured));

    Image* badge = FindComponent<Image>(&row, "New");
    badge->node->SetActive(false);
    if (!isRated && IsUnseenWorldOfTheWeek(world.worldName)) unseen.Show(badge);
    Rows::OnPress(row, "", [this, name = world.worldName] { Join(name); });
}

void TopRatedWorlds::Join(const std::string& name) {
    CheckRatingsOnArrival(name);
    PlayerData* player = StaticPlayer::playerData;
    if (player && IsUnseenWorldOfTheWeek(name))
        player->UpdateGenericVersion(GenericVersionType::WotW, player->currentWotwVersion);
    MainMenuLogic::GetInstance()->ClickJoinWorldFromMainMenu(name);
}

void TopRatedWorlds::SetTag(WorldTag tag) {
    if (isWaiting) return;
    selectedTag = tag;
    ShowSelectedTag();
    ShowFilter(false);
    Request();
}

void TopRatedWorlds::ShowSelectedTag() {
    FindComponent<Image>("FilterButton/Icon")->sprite = UISpriteStorage::GetTagSprite(selectedTag);
}

void HandleTopList(const char* id, const BSONObject& message) {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    auto* page = menu ? menu->GetUIElementOfType<TopRatedWorlds>() : nullptr;
    if (!page || !message.ContainsKey("Count")) return;
    std::vector<WorldBasicInfo> worlds;
    const int count = std::min(message["Count"].int32Value(), longestList);
    for (int i = 0; i < count; i++)
        worlds.emplace_back().ReadDataFromBSON(message[NetStrings::WorldKey + std::to_string(i)].objectValue());
    page->Take(id, worlds);
}
const MessageTable ENTRY{{"GTL", Needs::Nothing, [](const BSONObject& message) { HandleTopList("GTL", message); }},
                         {"GWotW", Needs::Nothing, [](const BSONObject& message) { HandleTopList("GWotW", message); }}};
}  // namespace
