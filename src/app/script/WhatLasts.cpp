#include "app/script/WhatLasts.h"

#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "engine/scene/Scene.h"
#include "features/chat/Chat.h"
#include "model/config/Bubbles.h"
#include "model/requests/Message.h"

namespace {
constexpr const char* stranger = "stranger";

void HearOfTrade(const char* command) {
    BSONObject batch;
    batch.Set(NetStrings::messageCount, 1);
    batch.Set(
        "m0",
        Message("Trade").Add(NetStrings::TradeCommand, command).Add(NetStrings::TradePartner, stranger).Document());
    NetworkClient::HandleMessages(batch);
}
}  // namespace

bool WhatLasts::Begin() {
    const WorldController* world = ControllerHelper::worldController;
    Player* avatar = world ? world->player.Get() : nullptr;
    if (!avatar || !ControllerHelper::gameplayUI || !RootUI::IsWorldOnTop() || InventoryControl::IsTradeOpen() ||
        avatar->battleStateInLastMapPoint != BattleState::Off)
        return false;
    avatar->battleStateInLastMapPoint = BattleState::DefaultBattle;
    ControllerHelper::gameplayUI->ActivateBattleMode();
    avatar->ShowSpeechBubble("This lasts", SpeechBubbleVisualLookType::Default);
    // The stranger is where the player is.
    NetworkPlayers::otherPlayers.push_back({avatar->node, avatar, {}, stranger, stranger});
    HearOfTrade(NetStrings::AskTrade);
    return true;
}

std::string WhatLasts::End() {
    GameplayUI& display = *ControllerHelper::gameplayUI;
    Player& avatar = *ControllerHelper::worldController->player;
    std::string gone;
    if (!display.battleBorder->node->IsActive()) gone += " the battle's border";
    if (!display.specialMenuButton->node->IsActive()) gone += " the battle's button";
    if (!Scenes::FindByName("CanvasUI/ActionBubble/Bubble")) gone += " the request";
    if (!avatar.activeSpeechBubble) gone += " the speech bubble";

    HearOfTrade(NetStrings::CancelTrade);
    std::erase_if(NetworkPlayers::otherPlayers, [](const NetworkPlayer& each) { return each.clientId == stranger; });
    if (avatar.activeSpeechBubble) avatar.activeSpeechBubble->Hide(true);
    avatar.battleStateInLastMapPoint = BattleState::Off;
    display.DeactivateBattleMode();
    display.battleOnOffNotification->Setup();  // without a banner
    return gone;
}
