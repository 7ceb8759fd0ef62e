// Opens screens of a world, or popups of the main menu, without playing up to them. Their data comes from samples/.
#include "app/script/ScreenSample.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/Proofreading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/world/WorldController.h"
#include "engine/draw/Renderer.h"

namespace {
RootUI& Root() {
    if (!ControllerHelper::rootUI) throw ScriptFailure("no world is shown");
    return *ControllerHelper::rootUI;
}
bool IsStill(Screen screen) { return !Root().IsMenuAnimating(screen) && !Root().IsAnyBlackVeilTweening(); }
bool IsOpen(Screen screen) {
    const BaseMenuUI* menu = Root().GetMenufromCache(screen);
    return menu && menu->tweenState != MenuTweenState::Hidden;
}

void OpenWith(Screen screen, const std::string& sample) {
    const auto tell = ScreenSample::Find(screen, sample);
    if (!tell && !sample.empty()) throw ScriptFailure("the screen has no sample \"" + sample + "\"");
    if (tell) Staging(tell);
    MainMenuLogic* mainMenu = MainMenuLogic::GetInstance();
    if (!mainMenu && !IsOpen(screen)) Root().Open(screen);
    if (mainMenu && !tell) mainMenu->ShowPopup(screen);
}
bool HasOpened(Screen screen) {
    const MainMenuLogic* mainMenu = MainMenuLogic::GetInstance();
    const BaseMenuUI* popup = mainMenu ? mainMenu->GetMenu(screen) : nullptr;
    return mainMenu ? popup && popup->tweenState == MenuTweenState::Visible : IsStill(screen);
}

// "open SliderUI", "open SliderUI trash", "open ItemSignUI 40 31"; the step ends when the screen has come to rest.
bool Open(ScriptStep& step) {
    const auto all = Screens::All();
    const auto screen = std::find_if(all.begin(), all.end(), [&](Screen each) { return NameOf(each) == step.Word(1); });
    if (screen == all.end()) throw ScriptFailure("there is no screen \"" + step.Word(1) + "\"");
    const auto isNumber = [&](std::size_t word) { return ParseInt32(step.Word(word)).has_value(); };
    const bool isOnTile = step.words.size() > 3 && isNumber(2) && isNumber(3);
    if (step.frame == 0 && isOnTile) PlacedItemUI::Open(*screen, {int(step.Number(2)), int(step.Number(3))});
    if (step.frame == 0 && !isOnTile) {
        const std::string usual = ScreenSample::Find(*screen, "") ? "" : ScreenSample::NamesOf(*screen).front();
        OpenWith(*screen, step.words.size() > 2 ? step.Word(2) : usual);
    }
    return step.frame > 0 && HasOpened(*screen);
}

// "screens", "screens look-*-{}.png": opens every screen with each of its samples, proofreads it, takes its picture,
// and closes it again.
bool OpenAll(ScriptStep& step) {
    enum class Phase { Opening, Shown, Closing };
    struct Tour {
        std::vector<std::pair<Screen, std::string>> left;
        Phase phase = Phase::Opening;
        std::string flaws;
        bool wasSeen = false;
        int looks = 0;
    };
    static Tour tour;
    if (step.frame == 0) {
        tour = {};
        for (const Screen screen : Screens::All()) {
            const bool isMade = Root().GetMenufromCache(screen);
            BaseMenuUI* menu = Root().GenerateMenu(screen);
            if (!menu) continue;
            // Notices come and go by themselves, and the main menu's bar would stay behind all others.
            if (IsOpen(screen) || !menu->IsPartOfMenuStack()) {
                if (!isMade) DestroyNow(menu->node);
                continue;
            }
            if (dynamic_cast<MainMenuPage*>(menu) && screen != Screen::MainMenuShop) continue;  // worlds have only that
            for (const std::string& name : ScreenSample::NamesOf(screen)) tour.left.emplace_back(screen, name);
        }
        tour.wasSeen = Renderer::isSeen;
    }
    if (tour.left.empty()) {
        if (!tour.flaws.empty()) throw ScriptFailure(tour.flaws);
        return true;
    }
    const auto [screen, sample] = tour.left.back();
    if (!IsStill(screen)) return false;
    switch (tour.phase) {
        case Phase::Opening:
            if (WorldController* world = ControllerHelper::worldController)
                world->lastPlayerActivityDateTime = DateTime::UtcNow();  // as if the player had tapped for it
            OpenWith(screen, sample);
            tour.phase = Phase::Shown;
            break;
        case Phase::Shown: {
            if (step.words.size() > 1 && !std::exchange(Renderer::isSeen, true)) break;  // the next frame is drawn
            const BaseMenuUI* menu = Root().GetMenufromCache(screen);
            const std::string name = std::string(NameOf(screen)) + (sample.empty() ? "" : "-" + sample);
            const std::vector<std::string> flaws = menu ? Proofread(menu->node) : std::vector<std::string>();
            constexpr int mostLooks = 30;  // an answer may just have moved a piece
            if (!flaws.empty() && ++tour.looks < mostLooks) break;
            tour.looks = 0;
            if (!IsOpen(screen)) tour.flaws += "\n    " + name + " didn't open";
            for (const std::string& flaw : flaws) tour.flaws += "\n    " + name + ": " + flaw;
            if (step.words.size() > 1) SavePicture(ReplaceAll(step.Word(1), "*", name));
            Renderer::isSeen = tour.wasSeen;
            Root().Close(screen);
            tour.phase = Phase::Closing;
            break;
        }
        case Phase::Closing:
            if (IsOpen(screen)) break;
            tour.left.pop_back();
            tour.phase = Phase::Opening;
            break;
    }
    return false;
}

// Opens the line in which players type.
bool OpenEntry(ScriptStep&) { return BrindleInputField::Open(), true; }

const ScriptVerb ENTRY[] = {{"open",
                             "open SliderUI, open SliderUI trash, open ItemSignUI 40 31 | opens that screen with the "
                             "data of a sample (src/app/script/samples), or for the item on that tile",
                             Open},
                            {"screens",
                             "screens, screens look-*-{}.png | opens every screen of a world, one after the other, and "
                             "checks that it is legible; also saves a picture of each",
                             OpenAll},
                            {"entry", "entry | opens the line in which players type", OpenEntry}};
}  // namespace
