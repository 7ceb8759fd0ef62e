// Temporary events in the player's world: creatures to chase, butterflies, rifts. The server starts and ends them, and
// says who has won what. Prizes are added at once, whatever is on the screen; popups wait their turn.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/world/WorldController.h"
#include "features/events/Events.h"
#include "features/rewards/Rewards.h"
#include "features/runs/Runs.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;
using enum WorldRandomEventType;

namespace {
float HowFar(Vector2i p) { return DistanceToAvatar(WorldController::ConvertMapPointToWorldPoint(p)); }
bool HasPlace(const BSONObject& message) {
    return message.ContainsKey(NetStrings::PosX) && message.ContainsKey(NetStrings::PosY);
}
bool IsMine(const BSONObject& message) { return IsLocal(Get(message, "TID", std::string())); }

void TellNoRoom() {
    AudioManager::Play(SoundType::PurchaseFail);
    Ask({.topic = Text("INVENTORY_FULL_SHORT"),
         .body = Text("NO_INVENTORY_FOR_REWARD"),
         .mode = PopupMode::JustAction,
         .analyticsKey = "INVENTORY_FULL_SHORT"});
}

// Pairs of an item and its amount, which is 0 when the inventory had no room.
std::vector<std::pair<InventoryKey, int>> PrizesIn(const BSONObject& message) {
    const auto list = Get(message, NetStrings::WorldRandomEventEndResult, std::vector<std::int32_t>());
    std::vector<std::pair<InventoryKey, int>> prizes;
    for (std::size_t i = 0; i + 1 < list.size(); i += 2)
        prizes.emplace_back(InventoryKey::IntToInventoryKey(list[i]), std::int16_t(list[i + 1]));
    return prizes;
}

// --- Creatures

struct Prey {
    WorldRandomEventType event;
    const char *topic, *button;
};
constexpr Prey preys[] = {
    {EasterEggHunt, "YOU_FOUND_EGG", "YAY"},       {HalloweenSpirits, "YOU_CAPTURED_SOUL", "CLAIM"},
    {XmasSnowflakes, "YOU_EARNED_PRESENT", "YAY"}, {ValentinesDay, "YOU_EARNED_PRESENT", "YAY"},
    {ChineseNewYear, "YOU_GOT_ITEM", "YAY"},       {SuperHero, "YOU_FOUND_X", "YAY"}};

// Players who enter later see it in the same place as the others.
float SecondsSince(std::int64_t ticks) {
    return ticks > 0 ? std::max(0.0f, float((BrindleTime::Get() - DateTime::FromTicks(ticks)).TotalSeconds())) : 0;
}
template <WorldRandomEventType event>
void MoveCreature(const BSONObject& message) {
    CurrentWorld().SetWorldRandomEventRunning(event, true);
    const Vector2i p = {message[NetStrings::PosX].int32Value(), message[NetStrings::PosY].int32Value()};
    EventCreature creature(event, Vector2{float(p.x), float(p.y)} * tileSize, Get(message, NetStrings::Direction, 1));
    creature.Step(SecondsSince(Get(message, NetStrings::WorldRandomEventValueUpdate, std::int64_t())));
    Spirit::Appear(creature);
}
void MoveSpirit(const BSONObject& message) {
    CurrentWorld().SetWorldRandomEventRunning(HalloweenSpirits, true);
    const std::vector<Vector2i> path = message[NetStrings::WorldRandomEventValueUpdate].vector2iListValue();
    if (path.empty()) return LogError("Invalid event data for Halloween: no points");
    Spirit::Follow(path, SecondsSince(Get(message, NetStrings::Timestamp, std::int64_t())));
}

template <WorldRandomEventType event>
void EndCreature(const BSONObject& message) {
    Spirit::Vanish(event, message.ContainsKey("TID"));
    const auto prizes = PrizesIn(message);
    if (!IsMine(message) || prizes.size() != 1) return;
    const auto [item, amount] = prizes[0];
    if (amount <= 0) return TellNoRoom();
    Me().AddItemToInventory(item, amount, nullptr);
    const Prey& prey = *std::ranges::find(preys, event, &Prey::event);
    const std::string name = TextManager::GetBlockTypeOrSeedName(item), topic = Text(prey.topic, {name});
    GenericClaimPopupUI::Show({.item = item,
                               .amount = amount,
                               .topic = topic,
                               .description = topic.find(name) == std::string::npos ? name : "",
                               .positiveText = Text(prey.button),
                               .hasFanfare = true});
}
const WorldEventKind egg{
    .event = EasterEggHunt, .ended = EndCreature<EasterEggHunt>, .changed = MoveCreature<EasterEggHunt>},
    snowflake{.event = XmasSnowflakes, .ended = EndCreature<XmasSnowflakes>, .changed = MoveCreature<XmasSnowflakes>},
    heart{.event = ValentinesDay, .ended = EndCreature<ValentinesDay>, .changed = MoveCreature<ValentinesDay>},
    lantern{.event = ChineseNewYear, .ended = EndCreature<ChineseNewYear>, .changed = MoveCreature<ChineseNewYear>},
    particle{.event = SuperHero, .ended = EndCreature<SuperHero>, .changed = MoveCreature<SuperHero>},
    spirit{.event = HalloweenSpirits, .ended = EndCreature<HalloweenSpirits>, .changed = MoveSpirit};

// Somebody has struck the creature. The player's own blows have already been shown; of these, the server only returns
// the one that caught it.
void HandleCreatureHit(const BSONObject& message) {
    const PlayerData* hitter = HandleOtherPlayerHitMessage(message);
    Spirit* creature = Spirit::current;
    if (!creature) return;
    if (IsLocal(Id(message))) return MetriskAnalytics::TrackSpiritCollected(creature->worldRandomEventType);
    if (!hitter) return;
    creature->DoTakeHitEffect(hitter->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]);
    if (creature->worldRandomEventType == HalloweenSpirits)
        AudioManager::Play(SoundType::SpiritDying, HowFar(creature->GetCurrentMapPoint()));
}
const MessageTable hits{{"HSpi", Needs::World, HandleCreatureHit},    {"HitXSf", Needs::World, HandleCreatureHit},
                        {"HitVHrt", Needs::World, HandleCreatureHit}, {"HitCnYL", Needs::World, HandleCreatureHit},
                        {"HitEEgg", Needs::World, HandleCreatureHit}, {"HitBP", Needs::World, HandleCreatureHit}};

// --- Butterflies and rifts are blocks, which are sent separately

void Alert(const BSONObject&) {
    if (ControllerHelper::rootUI && !RootUI::IsWorldOnTop()) return;  // it couldn't be seen there
    if (Player* avatar = LocalAvatar()) avatar->ActivatePlayerOverheadNotification();
}

void EndButterflies(const BSONObject& message) {
    if (!message.ContainsKey("TID")) {
        if (HasPlace(message)) AudioManager::Play(SoundType::ButterflyDisappear, HowFar(MapPoint(message)));
        return;
    }
    if (!IsMine(message)) return;
    const int experience = std::max(0, Get(message, "XP", 0));
    Me().GiveExperience(experience);
    const auto caught = PrizesIn(message);
    for (const auto& [butterfly, amount] : caught) {
        NimbusAnalyticsHelper::TrackButterflyCaptured(butterfly.blockType, ConfigData::GetButterflyRarity(butterfly));
        if (amount > 0) Me().AddItemToInventory(butterfly, amount, nullptr);
    }
    std::vector<InventoryKey> held;
    for (const auto& [butterfly, amount] : caught)
        if (amount > 0) held.push_back(butterfly);
    if (held.empty()) return TellNoRoom();
    GenericClaimPopupUI::Show(
        {.item = held[0],
         .topic = Text(held.size() > 1 ? "YOU_CAPTURED_TWO_BUTTERFLIES" : "YOU_CAPTURED_BUTTERFLY"),
         .positiveText = Text("YAY"),
         .hasFanfare = true,
         .secondItem = held.size() > 1 ? held[1] : InventoryKey(),
         .xp = experience});
}
const WorldEventKind butterflies{.event = ButterflyEvent, .started = Alert, .ended = EndButterflies};

void CloseRift(const BSONObject& message) {
    if (HasPlace(message)) AudioManager::Play(SoundType::RiftDisappear, HowFar(MapPoint(message)));
}
const WorldEventKind rift{.event = RiftEvent, .started = Alert, .ended = CloseRift};

// --- Which event it is

void HandleWorldEvent(const BSONObject& message) {
    const auto event = Checked(message, NetStrings::WorldRandomEventType, END_OF_THE_ENUM);
    const auto& all = Entered<WorldEventKind>::All();
    const auto kind = std::ranges::find(all, event, &WorldEventKind::event);
    const auto tell = [&](void (*WorldEventKind::*what)(const BSONObject&)) {
        if (kind != all.end() && (*kind)->*what) ((*kind)->*what)(message);
    };
    if (const BSONValue* starts = message.Find(NetStrings::WorldRandomEventStartStop)) {
        const bool isStart = starts->boolValue();
        World& world = CurrentWorld();
        world.currentActiveEvent = isStart ? event : None;
        world.SetWorldRandomEventRunning(event, isStart);
        tell(isStart ? &WorldEventKind::started : &WorldEventKind::ended);
    } else if (message.ContainsKey(NetStrings::WorldRandomEventValueUpdate)) {
        tell(&WorldEventKind::changed);
    } else if (message.ContainsKey(NetStrings::WorldClientSpecialData)) {
        tell(&WorldEventKind::hasRecord);
    }
}

// Players who have left the world still get what they have won there, but nothing is shown.
void BookPrizes(const BSONObject& message) {
    const bool isEnd = !Get(message, NetStrings::WorldRandomEventStartStop, true);
    if (!isEnd || (message.ContainsKey("TID") && !IsMine(message))) return;
    Me().GiveExperience(std::max(0, Get(message, "XP", 0)));
    for (const auto& [item, amount] : PrizesIn(message))
        if (amount > 0) Me().AddItemToInventory(item, amount, nullptr);
}

void HandleEventUpdate(const BSONObject& message) {
    // One more prize, for a video.
    if (const BSONValue* prize = message.Find("AdWForEventPrize"))
        return Me().AddItemFromBSONBinary(prize->binaryValue());
    if (!message.ContainsKey(NetStrings::WorldRandomEventType)) return Events::TakeNews(message);
    if (Get(message, NetStrings::WorldRandomEventType, 0) == int(HalloweenTower)) return Runs::HandleTower(message);
    SessionState::world ? HandleWorldEvent(message) : BookPrizes(message);
}
const MessageTable ENTRY{{"WREU", Needs::Nothing, HandleEventUpdate}};
}  // namespace
