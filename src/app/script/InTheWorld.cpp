// What a script's player sees and does in a world: tiles, loose items, the inventory.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/SessionState.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
BlockType BlockNamed(const std::string& name) {
    const auto type = BlockTypeNamed(name);
    if (!type) throw ScriptFailure("there is no block \"" + name + "\"");
    return *type;
}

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

// "world TEST": the avatar stands in it and may act.
ScriptSight SeeWorld(const ScriptStep&, const std::vector<std::string>& expected) {
    const World* world = SessionState::world;
    const bool isInside = world && SessionState::connectionStatus == PlayerConnectionStatus::InRoom;
    return {isInside && !expected.empty() && world->worldName == expected[0],
            isInside ? "the world " + world->worldName : "no world"};
}

// "tile 40 30 SoilBlock", "near 1 0 None", "near 1 0 None Background": the layer is the block's own.
ScriptSight SeeTile(const ScriptStep& step, const std::vector<std::string>&) {
    std::size_t next = step.words[1] == "for" ? 2 : 1;
    const auto tile = Places::ReadTile(step, next);
    const BlockType type = BlockNamed(step.Word(next++));
    LayerType layer = World::GetLayerOf(type).value_or(LayerType::Block);
    if (next < step.words.size()) layer = Named<LayerType>(step.words[next]).value_or(layer);
    const World* world = SessionState::world;
    if (!world) return {false, "no world"};
    const BlockType there = world->GetBlockType(*tile, layer);
    return {there == type, fmt::format("{} at {}", NameOf(there), tile->ToString())};
}

// "holds SoilBlock 199"
ScriptSight SeeItems(const ScriptStep&, const std::vector<std::string>& expected) {
    std::size_t next = 0;
    const InventoryKey item = ReadItem(expected, next);
    const int count = Record().GetCount(item);
    return {next < expected.size() && expected[next] == std::to_string(count),
            fmt::format("{} of {}", count, item.ToString())};
}

// "take SoilBlock": into the hand.
bool Take(ScriptStep& step) {
    std::size_t next = 1;
    const InventoryKey item = ReadItem(step.words, next);
    if (!ControllerHelper::worldController) throw ScriptFailure("no world is shown");
    if (!Record().IsItemAvailable(item)) throw ScriptFailure("the player has no " + item.ToString());
    ControllerHelper::worldController->SelectActiveBlock(item);
    return true;
}

// "fist": puts away what the hand holds.
bool ShowFist(ScriptStep&) {
    if (!ControllerHelper::worldController) throw ScriptFailure("no world is shown");
    ControllerHelper::worldController->SelectTool(SelectedTool::Fist);
    return true;
}

// "world TEST": the game starts there, not in the menu.
bool StartInWorld(ScriptStep& step) {
    StaticPlayer::WorldJoinSuccess(ToUpper(step.Word(1)));
    return true;
}

const ScriptCondition conditions[] = {{"world", SeeWorld}, {"tile", SeeTile}, {"near", SeeTile}, {"holds", SeeItems}};
const ScriptVerb verbs[] = {{"take", Take}, {"fist", ShowFist}, {"world", StartInWorld, true}};
}  // namespace
