// Three pages of worlds to join: where players are now, where this player was recently, and the favourites. Each asks
// the server every time it opens.
#include <algorithm>

#include "client/session/MessageReading.h"
#include "client/session/Reply.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/mainmenu/PlanetStrip.h"
#include "client/ui/widgets/BotPopupUI.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/WorldListRequests.h"

namespace {
using Strings = std::vector<std::string>;
using Counts = std::vector<std::int32_t>;

int CountAt(const Counts& counts, std::size_t index) { return index < counts.size() ? counts[index] : 0; }

std::vector<PlanetWorld> ListedWorlds(const BSONObject& answer) {
    const auto names = MessageReading::Get(answer, NetStrings::WorldNameKey, Strings());
    const auto counts = MessageReading::Get(answer, NetStrings::Count, Counts());
    std::vector<PlanetWorld> worlds;
    for (std::size_t i = 0; i < names.size(); i++) worlds.push_back({names[i], CountAt(counts, i)});
    return worlds;
}

// The first planet leads to a random one; it is there even if nobody is playing.
std::vector<PlanetWorld> ActiveWorlds(const BSONObject& answer) {
    std::vector<PlanetWorld> worlds = ListedWorlds(answer);
    worlds.insert(worlds.begin(), {Text("RANDOM_WORLD_BUTTON"), 0, true});
    return worlds;
}

// The answer has only the numbers of players; the worlds' names are in the player's record.
std::vector<PlanetWorld> FavoriteWorlds(const BSONObject& answer) {
    const auto counts = MessageReading::Get(answer, NetStrings::Count, Counts());
    std::vector<PlanetWorld> worlds;
    if (!StaticPlayer::playerData || !answer.ContainsKey(NetStrings::Count)) return worlds;
    for (const std::string& name : StaticPlayer::playerData->favoriteWorldList)
        if (int(worlds.size()) < ConfigData::favoriteWorldListMaxCount)
            worlds.push_back({name, CountAt(counts, worlds.size())});
    return worlds;
}

Reply activeWorlds, recentWorlds, favoriteWorlds;
const MessageTable ENTRY{{"GAW", Needs::Nothing, PassOn<activeWorlds>},
                         {"GRW", Needs::Nothing, PassOn<recentWorlds>},
                         {"GFW", Needs::Nothing, PassOn<favoriteWorlds>}};

struct Kind {
    Screen screen;
    const char* title;
    void (*request)();
    Reply& answer;
    std::vector<PlanetWorld> (*read)(const BSONObject& answer);
    const char* whenEmpty;  // the hint that is shown instead of an empty list
};
constexpr Kind kinds[] = {
    {Screen::MainMenuWorldsSubMenuActiveWorlds, "MAINMENU_ACTIVE_WORLDS", OutgoingMessages::MenuActiveWorlds,
     activeWorlds, ActiveWorlds, ""},
    {Screen::MainMenuWorldsSubMenuRecentlyVisited, "MAINMENU_RECENT_WORLDS", OutgoingMessages::MenuRecentWorlds,
     recentWorlds, ListedWorlds, "MAINMENU_VISIT_WORLDS"},
    {Screen::MainMenuWorldsSubMenuMyWorlds, "MAINMENU_FAVORITE_WORLDS", OutgoingMessages::MenuFavoriteWorlds,
     favoriteWorlds, FavoriteWorlds, "MAINMENU_ADD_FAVORITES"},
};

class MainMenuWorldList : public MainMenuSubPage {
public:
    void FindOwnComponents() override {
        kind = std::ranges::find(kinds, screen, &Kind::screen);
        planets = FindGameObject("Planets")->AddComponent<PlanetStrip>();
        hint = FindGameObject("Hint")->AddComponent<BotPopupUI>();
    }
    void SetLocalizedTexts() override { SetLabel("Title", Text(kind->title)); }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        FindGameObject("Ring")->SetActive(true);
        hint->Hide();
    }
    void HardwareBackButtonPressed() override { MainMenuLogic::GetInstance()->BackButtonClicked(); }

    void LeaveFor(Screen next) override {
        kind->answer = {};  // it would arrive too late
        StopAllRoutines();
        CallLater(planets->TakeDown(), [next] { MainMenuLogic::GetInstance()->GoToPage(next); });
    }

protected:
    void ShowCompleted() override {
        MainMenuSubPage::ShowCompleted();
        kind->answer = {this, [this](const BSONObject& answer) { Populate(answer); }};
        kind->request();
    }

private:
    void Populate(const BSONObject& answer) {
        kind->answer = {};
        FindGameObject("Ring")->SetActive(false);
        const std::vector<PlanetWorld> worlds = kind->read(answer);
        planets->Show(worlds);
        if (worlds.empty()) hint->Show({1, 1}, {}, Text(kind->whenEmpty));
        if (kind->screen != Screen::MainMenuWorldsSubMenuMyWorlds) return;
        const std::size_t count = StaticPlayer::playerData ? StaticPlayer::playerData->favoriteWorldList.size() : 0;
        SetLabel("Title", fmt::format("{}   {}/{}", Text(kind->title), count, ConfigData::favoriteWorldListMaxCount));
    }

    const Kind* kind = nullptr;
    Ref<PlanetStrip> planets;
    Ref<BotPopupUI> hint;
};
const ScreenMaker<MainMenuWorldList> ENTRY[] = {ScreenMaker<MainMenuWorldList>(kinds[0].screen),
                                                ScreenMaker<MainMenuWorldList>(kinds[1].screen),
                                                ScreenMaker<MainMenuWorldList>(kinds[2].screen)};
}  // namespace
