// What a script's player sees and does in a world: tiles, loose items, the inventory.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/world/WorldController.h"
#include "features/events/Events.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
// "SoilBlock", "SoilBlock Seed"
InventoryKey ReadItem(const std::vector<std::string>& words, std::size_t& next) {
    if (next >= words.size()) throw ScriptFailure("an item is missing");
    const BlockType type = BlockNamed(words[next++]);
    const auto kind = next < words.size() ? Named<InventoryItemType>(words[next]) : std::nullopt;
    if (!kind) return InventoryKey(type);
    next++;
    return {type, *kind};
}

PlayerData& Record() {
    if (!StaticPlayer::playerData) throw ScriptFailure("nobody has logged in");
    return *StaticPlayer::playerData;
}

// "tile 40 30 SoilBlock", "near 1 0 None", "near 1 0 None Background": by default on the block's own layer.
ScriptSight SeeTile(const ScriptStep& step, const std::vector<std::string>& expected) {
    std::size_t next = step.words.size() - expected.size() - 1;
    const Vector2i tile = Places::Tile(step, next);
    const BlockType type = BlockNamed(step.Word(next++));
    LayerType layer = World::GetLayerOf(type).value_or(LayerType::Block);
    if (next < step.words.size()) layer = Named<LayerType>(step.words[next]).value_or(layer);
    const World* world = SessionState::world;
    if (!world) return {false, "no world"};
    const BlockType there = world->GetBlockType(tile, layer);
    return {there == type, fmt::format("{} at {}", NameOf(there), tile.ToString())};
}

// "ripe tile 41 30": a tree stands there and may be harvested.
ScriptSight SeeRipeTree(const ScriptStep& step, const std::vector<std::string>& expected) {
    std::size_t next = step.words.size() - expected.size();
    const Vector2i tile = Places::Tile(step, next);
    const SeedData* seed = SessionState::world ? SessionState::world->GetSeedDataAt(tile) : nullptr;
    if (!seed) return {false, "no tree"};
    const std::int64_t left = seed->growthEndTime.ticks - BrindleTime::Get().ticks;
    return {left <= 0, fmt::format("{} s to grow", left / TimeSpan::ticksPerSecond)};
}

// "bubble tile 40 31": a button hangs over that tile, ready for a tap.
ScriptSight SeeBubble(const ScriptStep& step, const std::vector<std::string>& expected) {
    std::size_t next = step.words.size() - expected.size();
    const Vector2i tile = Places::Tile(step, next);
    const WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI;
    return {bubbles && bubbles->FindBubble(tile), "none there"};
}

// "lit tile 40 31": the lamp, pad or switch there is on.
ScriptSight SeeLitItem(const ScriptStep& step, const std::vector<std::string>& expected) {
    std::size_t next = step.words.size() - expected.size();
    const Vector2i tile = Places::Tile(step, next);
    const WorldItem item = SessionState::world ? SessionState::world->GetWorldItemData(tile) : nullptr;
    return {item && item->isAnimationOn, item ? "one that is off" : "no item"};
}

// "avatar ready": it stands in the world and reacts to buttons. "avatar at 40 31": it is on that tile.
ScriptSight SeeAvatar(const ScriptStep&, const std::vector<std::string>& expected) {
    const Player* avatar = LocalAvatar();
    if (!avatar || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return {false, "no avatar"};
    const Vector2i here = avatar->GetPlayerMapPointForServer();
    const std::string place = fmt::format("{} {}", here.x, here.y);
    if (expected == std::vector<std::string>{"ready"})
        return {avatar->CanUseButtons() && avatar->IsGrounded(), "a busy avatar at " + place};
    const int health = avatar->myPlayerData->health;
    const std::map<std::string, bool> states{{"dead", avatar->isDead},
                                             {"hurt", health < avatar->myPlayerData->GetMaxHitPoints()},
                                             {"swimming", avatar->isSwimming}};
    if (expected.size() == 1 && states.contains(expected[0]))
        return {states.at(expected[0]), fmt::format("one at {} with health {}", place, health)};
    if (expected.size() != 3 || expected[0] != "at")
        throw ScriptFailure("write \"avatar at 40 31\", or avatar ready, dead, hurt or swimming");
    return {expected[1] + " " + expected[2] == place, "the avatar at " + place};
}

// "creature": an event's creature is here.
ScriptSight SeeCreature(const ScriptStep&, const std::vector<std::string>&) { return {bool(Spirit::current), "none"}; }

// "somebody at 39 30": another player's avatar.
ScriptSight SeeSomebody(const ScriptStep& step, const std::vector<std::string>& expected) {
    const std::size_t at = step.words.size() - expected.size();
    const Vector2i wanted{int(step.Number(at + 1)), int(step.Number(at + 2))};
    std::vector<std::string> places;
    for (const NetworkPlayer& other : NetworkPlayers::otherPlayers) {
        const Vector2i place = NetworkPlayers::GetOtherPlayerMapPoint(other.clientId);
        if (place == wanted) return {true, other.name};
        places.push_back(other.name + " at " + place.ToString());
    }
    return {false, places.empty() ? "nobody else" : Join(places, ", ")};
}

// "holds SoilBlock 199", "holds SoilBlock over 199"
ScriptSight SeeItems(const ScriptStep& step, const std::vector<std::string>& expected) {
    std::size_t next = 0;
    const InventoryKey item = ReadItem(expected, next);
    const int count = Record().GetCount(item), wanted = int(step.Number(step.words.size() - 1));
    const bool isLowerBound = next < expected.size() && expected[next] == "over";
    return {isLowerBound ? count > wanted : count == wanted, fmt::format("{} of {}", count, item.ToString())};
}

BeltControl& Belt() {
    if (!ControllerHelper::beltControl) throw ScriptFailure("no belt is shown");
    return *ControllerHelper::beltControl;
}

// "take SoilBlock": puts it into the hand.
bool Take(ScriptStep& step) {
    if (Record().timeWhenPlayerCanDoNextPlaceBlock > DateTime::UtcNow()) return false;  // the next tap would be lost
    std::size_t next = 1;
    const InventoryKey item = ReadItem(step.words, next);
    if (!Record().IsItemAvailable(item)) throw ScriptFailure("the player has no " + item.ToString());
    Belt().SelectFromBelt(item);  // which shows it, too
    return true;
}

// "fist": puts away what the hand holds.
bool ShowFist(ScriptStep&) {
    Belt().SelectBeltTool(BeltToolSelection::Fist);
    return true;
}

// "tool Wiring": takes it from the belt, like a tap there.
bool TakeTool(ScriptStep& step) {
    BeltControl& belt = Belt();
    const std::string& tool = step.Word(1);
    if (tool == "Wiring")
        belt.EquipAndSelectWiringTool();
    else if (tool == "Fist" || tool == "Wrench")
        belt.SelectBeltTool(tool == "Fist" ? BeltToolSelection::Fist : BeltToolSelection::Wrench);
    else
        throw ScriptFailure("there is no such tool on the belt: " + tool);
    return true;
}

// "world TEST": the game starts there, not in the menu.
bool StartInWorld(ScriptStep& step) {
    StaticPlayer::WorldJoinSuccess(ToUpper(step.Word(1)));
    return true;
}

const ScriptCondition ENTRY[] = {
    {"tile",
     "tile 40 31 SoilBlock | that block is there, on its own layer or on one that is named after it: Background",
     SeeTile},
    {"near", "near 1 0 None | the same, relative to the avatar's tile", SeeTile},
    {"ripe", "ripe tile 41 30 | the tree there has grown", SeeRipeTree},
    {"lit", "lit tile 40 31 | the lamp, switch or pad there is on", SeeLitItem},
    {"creature", "creature | an event's creature is here, to be chased", SeeCreature},
    {"bubble", "bubble tile 40 31 | a button hangs over that tile", SeeBubble},
    {"avatar",
     "avatar ready | the avatar stands in the world and reacts to buttons\n"
     "avatar at 40 31 | it is on that tile\n"
     "avatar dead, avatar hurt, avatar swimming | it is in that state",
     SeeAvatar},
    {"somebody", "somebody at 39 30 | another player is seen on that tile", SeeSomebody},
    {"holds",
     "holds SoilBlock 199 | the player has exactly that many; holds SoilBlock Seed 10 for seeds, holds SoilBlock over "
     "199 for more than that",
     SeeItems}};
const ScriptVerb ENTRY[] = {
    {"take", "take SoilBlock, take SoilBlock Seed | puts an item from the inventory into the hand", Take},
    {"fist", "fist | puts away what is in the hand", ShowFist},
    {"tool", "tool Wiring | the hand takes the Fist, the Wrench or the Wiring tool, which is put on first", TakeTool},
    {"world", "world TEST | among the first lines: the game starts in that world, not in the menu", StartInWorld,
     true}};
}  // namespace
