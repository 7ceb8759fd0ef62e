// Players report each other; staff look into it, warn and ban.
#pragma once
#include <functional>
#include <string>

#include "client/ui/framework/Screen.h"

struct BanHammer {
    inline static int seconds = 0;  // length of its bans
};

// Tells players in the main menu that they were removed from a world, and lets them report it.
struct KickedFromWorldPopupUI {
    static void SetKickedFromWorldPopupUIValues(const std::string& world, const std::string& topicText,
                                                const std::string& bodyText);
};
struct MainMenuReportPopupUI {
    static void SetMainMenuReportPopupUIValues(const std::string& title, const std::string& world);
};

// What players tell the staff about each other, and about worlds.
namespace Reports {
// Asks for the reason first. `said` is quoted; without it, the player describes what happened.
void AboutPlayer(const std::string& id, const std::string& name, const std::string& said = {},
                 bool wasSaidToAllWorlds = false);
void AboutWorld(const std::string& world);  // fills Screen::ReportPopupUI, which leads back to the options menu
// The last question before any report, in place of the screen `asker`.
void AskIfSure(Screen asker, std::function<void()> send, std::function<void()> dropped = {});
}  // namespace Reports

// About one player, who may be in any world.
namespace StaffActions {
void Warn(const std::string& id, const std::string& name);
void BanFromGame(const std::string& id, const std::string& name);
}  // namespace StaffActions
