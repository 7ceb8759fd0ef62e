// Visitors can't repeat a request to a gift box or mannequin until it is answered, or five seconds have passed.
#include <map>

#include "client/ui/framework/RootUI.h"
#include "engine/scene/Clock.h"
#include "features/containers/Containers.h"
#include "features/containers/MannequinClothes.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ContainerRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr double patience = 5;
std::map<int, double> giftRequestTimes;  // by the box's id
std::optional<double> pendingSwapRequestTime;

bool IsOver(double requestTime) { return Clock::unscaledTime - requestTime > patience; }

// Item ids are only unique within a world.
void Forget() {
    giftRequestTimes.clear();
    pendingSwapRequestTime.reset();
}
const WorldScreensListener ENTRY{nullptr, Forget};
}  // namespace

bool ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(int itemId) {
    const auto asked = giftRequestTimes.find(itemId);
    return asked == giftRequestTimes.end() || IsOver(asked->second);
}
void ItemGiftBoxUI::SendRequestItemFromGiftBoxMessage(Vector2i mapPoint, int itemId) {
    giftRequestTimes[itemId] = Clock::unscaledTime;
    OutgoingMessages::SendRequestItemFromGiftBoxMessage(mapPoint);
}
void ItemGiftBoxUI::GotGetGiftBoxItemReply(int itemId) { giftRequestTimes.erase(itemId); }

bool ItemMannequinUI::IsMannequinSwapRequestAllowed() {
    return !pendingSwapRequestTime || IsOver(*pendingSwapRequestTime);
}
bool ItemMannequinUI::IsMannequinSwapPossible(Vector2i mapPoint) {
    const World* world = SessionState::world;
    const PlayerData* player = StaticPlayer::playerData;
    if (!world || !player || world->GetOwnerOfTheMapPointPlayerID(mapPoint).empty()) return false;
    if (const auto small = world->GetLockSmallWhichLockAreaContainsMapPoint(mapPoint))
        return small->DoesPlayerHaveAccessToLock(player->playerId);
    const auto& lock = world->lockWorldDataHelper;
    return lock &&
           lock->DoesPlayerHaveAccessToLock(player->playerId, world->clanID == player->clanId, player->clanMemberRank);
}
void ItemMannequinUI::SendSwapMannequinClothesMessage(Vector2i mapPoint, const IMannequin& mannequin) {
    pendingSwapRequestTime = Clock::unscaledTime;
    OutgoingMessages::SendAdjustMannequinAndInventoryMessage(mapPoint, mannequin, true);
}
void ItemMannequinUI::GotSwapMannequinClothesMessageReply() { pendingSwapRequestTime.reset(); }
