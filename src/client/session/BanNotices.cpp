#include "client/session/BanNotices.h"

#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/Ask.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

namespace {

struct BanLength {
    std::string key;
    std::vector<std::string> numbers;
    std::string InWords() const { return Text(key, numbers); }
};

// The keys "BANNED" and "BANNED_WORLD" have a form for each length.
BanLength LengthOfBan(const std::string& key, TimeSpan left) {
    const auto whole = [](double number) { return std::to_string(int(std::ceil(number))); };
    if (left <= TimeSpan())  // it ends now, or nobody said when
        return {key == "BANNED" ? key : "BANNED_FROM_THE_WORLD", {}};
    if (left.Days() != 0) return {key + "_FOR_DAYS", {whole(left.TotalDays())}};
    if (left.Hours() > 1) return {key + "_FOR_HOURS_AND_MINUTES", {whole(left.Hours()), whole(left.Minutes())}};
    return {key + "_FOR_MINUTES", {whole(left.TotalMinutes())}};
}

void ShowKickOrBan(const BSONObject& message, const std::string& world) {
    enum { Kicked, Banned };
    const BSONValue* kind = message.Find("BPl");
    if (!kind) return;
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    const auto say = [&](const char* title) { menu->ShowKickedFromWorldPopup(Text(title), world); };
    if (kind->int32Value() == Kicked) return say("KICKED");
    if (kind->int32Value() != Banned) return;
    const BSONValue* state = message.Find(NetStrings::BanState);
    if (state && state->stringValue() == "World") return say("BANNED");
    const BSONValue* reason = message.Find(NetStrings::BanFromGameReasonValue);
    const DateTime end = DateTime::FromTicks(message[NetStrings::Timestamp].int64Value());
    menu->ShowGeneralPopupForBans(LengthOfBan("BANNED", end - BrindleTime::Get()).InWords(),
                                  reason ? reason->stringValue() : "");
}

Routine WhenMainMenuIsThere(std::function<void()> show) {
    const auto isThere = [] {
        const MainMenuLogic* menu = MainMenuLogic::GetInstance();
        return menu && menu->GetCurrentMenu() != Screen::None && menu->OpenPopups().empty() &&
               menu->CanShowPopup(Screen::KickedFromWorldPopupUI);
    };
    while (!isThere()) {
        co_await Wait::NextFrame();
    }
    show();
}
void ShowInMainMenu(std::function<void()> show) {
    if (NetworkClient* client = ControllerHelper::networkClient)
        client->StartRoutine(WhenMainMenuIsThere(std::move(show)));
}
}  // namespace

void BanNotices::ShowKickOrBanInMainMenu(const BSONObject& message) {
    const BSONValue* world = message.Find(NetStrings::WorldNameKey);
    ShowInMainMenu([message, world = world ? world->stringValue() : ""] { ShowKickOrBan(message, world); });
}
void BanNotices::ShowGameBanInMainMenu() { ShowInMainMenu(ShowUniversalBanMessage); }

void BanNotices::ShowUniversalBanMessage() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    std::string body = Text("BANNED_GAME");
    if (!player->banUniversalReason.empty())
        body = "<size=-12>" + body + "\n" + Text("BANNED_REASON_PRE") + "</size>\n<#B03A2E>" +
               player->banUniversalReason + "</color>";
    const BanLength length = LengthOfBan("BANNED", player->banEndDate - BrindleTime::Get());
    Announce({.topic = length.InWords(),
              .body = body,
              .pictures = {"ui/notices/Banned0", "ui/notices/Banned1"},
              .yes = Text("OK"),
              .analyticsKey = length.key});
}

void BanNotices::ShowWorldBanMessageAfterTryingToJoinWorld() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    Ask({.topic = Text("BANNED"),
         .body = LengthOfBan("BANNED_WORLD", player->banEndDate - BrindleTime::Get()).InWords(),
         .mode = PopupMode::JustAction,
         .analyticsKey = "BANNED"});
}
