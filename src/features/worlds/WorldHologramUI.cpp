// Lists of worlds that the player can go to: their own, their favourites, and the worlds of the week.
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "features/worlds/Worlds.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/WorldListRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/WorldRecords.h"

namespace {
constexpr int worldsOnPage = ConfigData::worldHologramPageSize;
constexpr double updateIntervalInSeconds = 5;

struct Kind {
    BlockType hologram;
    void (*request)(int page);
    const char *header, *empty;
};
constexpr Kind kinds[] = {
    {BlockType::WorldHologram, OutgoingMessages::SendGetWorldLockedWorlds, "WORLDS_LOCKED_BY", "HOLOGRAM_NO_WORLDS"},
    {BlockType::FavouriteWorldsProp, OutgoingMessages::SendGetFavoriteHologramWorlds, "PLAYERS_FAVORITE_WORLDS",
     "HOLOGRAM_NO_FAVORITES"},
    {BlockType::WOTWWorldsProp, OutgoingMessages::SendGetWotwHologramWorlds, "WOTWS_TITLE", "TOPRATED_EMPTY"},
};
const Kind* shownKind = &kinds[0];

// The week within the date's own year. Weeks begin on Monday, and the first one has at least four days in the year.
int WeekOf(DateTime date) {
    const int day = date.DayOfYear() - 1, newYearsDay = ((date.DayOfWeek() - day) % 7 + 7) % 7;
    int firstMonday = (8 - newYearsDay) % 7;
    if (firstMonday >= 4) firstMonday -= 7;
    return day >= firstMonday ? (day - firstMonday) / 7 + 1 : WeekOf(date.AddDays(-(day + 1)));
}

class Hologram : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &Hologram::Close);
        OnPress("Pages/Previous", [this] { Turn(-1); });
        OnPress("Pages/Next", [this] { Turn(1); });
    }
    void SetLocalizedTexts() override { SetLabel("NegativeButton/NegativeText", Text("CLOSE")); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", Text(shownKind->header, {StaticPlayer::theRealPlayername}));
        const bool isOther = std::exchange(listed, shownKind) != shownKind;
        if (isOther) currentPage = 0;
        if (isOther || (BrindleTime::Get() - lastUpdateTime).TotalSeconds() > updateIntervalInSeconds) LoadWorlds();
    }

    void HandleWorldListUpdate(std::vector<WorldBasicInfo> list, int totalPages) {
        lastUpdateTime = BrindleTime::Get();
        worlds = std::move(list);
        if (worlds.size() > worldsOnPage) worlds.resize(worldsOnPage);
        currentPage = worlds.empty() ? 0 : std::clamp(currentPage, 0, std::max(0, totalPages - 1));
        RowsOf("Worlds/Row").Show(int(worlds.size()), [this](Node& row, int i) {
            Fill(row, worlds[std::size_t(i)]);
            Rows::Shade(row, i);
            Rows::OnPress(row, "", [this, i] { Select(i); });
        });
        Select(0);
        FindComponent<ScrollView>("Worlds")->ShowTop();
        const std::string lock = "<#3E8A2A>" + TextManager::GetBlockTypeName(BlockType::LockWorld) + "</color>";
        ShowIfAny("EmptyText", worlds.empty() ? Text(shownKind->empty, {lock}) : "");
        FindGameObject("Pages")->SetActive(totalPages > 1 && !worlds.empty());
        const int first = currentPage * worldsOnPage;
        SetLabel("Pages/ItemsLabel",
                 Text("WORLDS_X_TO_Y", {std::to_string(first + 1), std::to_string(first + int(worlds.size()))}));
        SetLabel("Pages/PagesLabel", fmt::format("{}/{}", currentPage + 1, totalPages));
        FindComponent<Button>("Pages/Previous")->interactable = currentPage > 0;
        FindComponent<Button>("Pages/Next")->interactable = currentPage < totalPages - 1;
    }

private:
    void LoadWorlds() {
        shownKind->request(currentPage);
        RowsOf("Worlds/Row").Wait();
        ShowIfAny("EmptyText", "");
        FindGameObject("Pages")->SetActive(false);
    }
    void Turn(int by) {
        currentPage = std::max(0, currentPage + by);
        LoadWorlds();
    }
    // Only the chosen world has a button to go there.
    void Select(int chosen) const {
        const Rows& rows = RowsOf("Worlds/Row");
        for (int i = 0; i < rows.Count(); i++)
            for (const char* part : {"Chosen", "Warp"}) FindGameObject(rows[i], part)->SetActive(i == chosen);
    }
    void Fill(Node& row, const WorldBasicInfo& world) {
        const bool isOfWeek = shownKind->hologram == BlockType::WOTWWorldsProp;
        FindComponent<Image>(&row, "Tag")->sprite = UISpriteStorage::GetTagSprite(world.worldTag);
        FindComponent<Label>(&row, "Name")->SetText(world.worldName);
        FindComponent<Label>(&row, "Owner")->SetText(isOfWeek ? world.worldOwnerName : "");
        FindComponent<Label>(&row, "Week")->SetText(isOfWeek ? WeekText(world.worldOfTheWeekDate) : "");
        FindComponent<Label>(&row, "Warp/Text")->SetText(Text("WARP"));
        Rows::OnPress(row, "Warp", [name = world.worldName] {
            Ask({.topic = Text("WARP_TO_WORLD_PROMPT"),
                 .body = Text("WARP_CONFIRMATION", {name}),
                 .yes = Text("WARP"),
                 .onYes = [name] { WarpToWorld(name, "", "favoritesHologram"); },
                 .analyticsKey = "WARP_TO_WORLD"});
        });
    }
    const Kind* listed = nullptr;
    std::vector<WorldBasicInfo> worlds;
    DateTime lastUpdateTime;
    int currentPage = 0;
};
const ScreenMaker<Hologram> ENTRY{Screen::WorldHologramUI};

void ChooseHologram(Vector2i place) {
    WorldHologramUI::SetWorldHologramUIValues(SessionState::world->GetBlockType(place));
}
const BlockButton ENTRY{{BlockType::WorldHologram, BlockType::FavouriteWorldsProp, BlockType::WOTWWorldsProp},
                        {.picture = "Globe", .screen = Screen::WorldHologramUI, .prepare = ChooseHologram}};

void HandleWorldList(const BSONObject& message) {
    auto* hologram = MadeScreen<Hologram>();
    if (!hologram) return;
    std::vector<WorldBasicInfo> worlds;
    const int count = MessageReading::Get(message, "Count", 0);
    for (int i = 0; i < std::min(count, worldsOnPage); i++)
        worlds.emplace_back().ReadDataFromBSON(message[NetStrings::WorldKey + std::to_string(i)].objectValue());
    hologram->HandleWorldListUpdate(std::move(worlds), MessageReading::Get(message, NetStrings::IndexKey, 0));
}
const MessageTable ENTRY{{"GWLW", Needs::World, HandleWorldList},
                         {"GFHW", Needs::World, HandleWorldList},
                         {"GWoHW", Needs::World, HandleWorldList}};
}  // namespace

std::string WeekText(DateTime date) { return fmt::format("{}/{:04}", WeekOf(date), date.Year()); }

void WorldHologramUI::SetWorldHologramUIValues(BlockType hologram) {
    for (const Kind& kind : kinds)
        if (kind.hologram == hologram) shownKind = &kind;
}
