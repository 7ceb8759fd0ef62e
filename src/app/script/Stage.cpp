// Changes what this client shows, as the server's messages would, to take pictures of any place. The server doesn't
// know about it.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Files.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/BrindleCamera.h"
#include "client/view/TileFigure.h"
#include "client/world/WorldController.h"
#include "features/traps/Traps.h"
#include "model/bson/SimpleBSON.h"
#include "model/items/Containers.h"
#include "model/items/Portals.h"
#include "model/items/Signs.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
template <class E>
E Value(const ScriptStep& step) {
    const auto value = Named<E>(step.Word(1));
    if (!value) throw ScriptFailure("there is no \"" + step.Word(1) + "\"");
    return *value;
}

Vector2i Tile(const ScriptStep& step, std::size_t word) { return {int(step.Number(word)), int(step.Number(word + 1))}; }

void PutOne(WorldController& controller, BlockType type, Vector2i p, LayerType layer) {
    if (layer == LayerType::Block) controller.RemoveTreeVisualization(p);
    controller.world->SetBlock(type, p, layer);
    controller.ChangeBlock(p, layer);
}

// "put SoilBlock 40 31", or a whole area from its lower left tile to its upper right one. "put None" clears all layers.
bool Put(ScriptStep& step) {
    WorldController& controller = StagedWorld();
    const BlockType type = BlockNamed(step.Word(1));
    std::size_t next = 2;
    const auto named = Places::ReadTile(step, next);
    const Vector2i from = named ? *named : Tile(step, 2), to = step.words.size() > 5 ? Tile(step, 4) : from;
    std::vector<LayerType> layers{LayerType::Block, LayerType::Background, LayerType::Water};
    if (type != BlockType::None) layers = {World::GetLayerOf(type).value_or(LayerType::Block)};
    for (Vector2i p = from; p.x <= to.x; p.x++)
        for (p.y = from.y; p.y <= to.y; p.y++)
            for (const LayerType layer : layers) PutOne(controller, type, p, layer);
    return true;
}

// "switch 40 31", "switch 40 31 Left": turns the item there on or off, and to that side.
bool Switch(ScriptStep& step) {
    WorldController& controller = StagedWorld();
    const Vector2i p = Tile(step, 1);
    const WorldItem item = controller.world->GetWorldItemData(p);
    if (!item) throw ScriptFailure("nothing there can be switched");
    if (step.words.size() > 3) {
        const auto direction = Named<BlockDirection>(step.Word(3));
        if (!direction) throw ScriptFailure("there is no direction \"" + step.Word(3) + "\"");
        item->blockDirection = *direction;
        controller.ChangeBlock(p, LayerType::Block);
    }
    item->isAnimationOn = !item->isAnimationOn;
    item->isAnimationOn ? controller.ActivateSpriteAnimation(p) : controller.DeactivateSpriteAnimation(p);
    controller.PlayAt(p, item->isAnimationOn ? SoundType::ActivateBlock : SoundType::DeactivateBlock, item->blockType);
    return true;
}

// "write 40 31 "Be nice"": on the sign there; a robot learns to say it.
bool Write(ScriptStep& step) {
    const WorldItem item = StagedWorld().world->GetWorldItemData(Tile(step, 1));
    if (auto* robot = As<IRandomSign>(item)) {
        robot->SetText(step.Word(3), 0);
        return true;
    }
    auto* sign = As<ISign>(item);
    if (!sign) throw ScriptFailure("no sign stands there");
    sign->text = step.Word(3);
    return true;
}

// "dress 40 31 woman left HatCapRed ShirtHeart": the mannequin there.
bool Dress(ScriptStep& step) {
    const Vector2i p = Tile(step, 1);
    auto* mannequin = As<IMannequin>(StagedWorld().world->GetWorldItemData(p));
    if (!mannequin) throw ScriptFailure("no mannequin stands there");
    mannequin->items.clear();
    for (std::size_t i = 3; i < step.words.size(); i++) {
        const std::string& word = step.words[i];
        if (word == "woman" || word == "man")
            mannequin->gender = word == "woman" ? Gender::Female : Gender::Male;
        else if (word == "left" || word == "right")
            mannequin->blockDirection = word == "left" ? BlockDirection::Left : BlockDirection::Right;
        else
            mannequin->items.push_back({InventoryKey(BlockNamed(word)), 1});
    }
    TileFigures::At<TileActor>(p)->RecordChanged();
    return true;
}

// "lay SoilBlock 250 40 31": puts a stack on the ground there.
bool Lay(ScriptStep& step) {
    const BlockType type = BlockNamed(step.Word(1));
    const CollectableData stack(type, std::int16_t(step.Number(2)), InventoryKey(type).itemType);
    StagedWorld().DoCollectableBlock(StagedWorld().world->AddCollectable(stack, Tile(step, 3)));
    return true;
}

// "link 40 31 left TEST right": the portal there is called "left", and leads to the one called "right" in that world.
bool Link(ScriptStep& step) {
    auto* portal = As<IPortal>(StagedWorld().world->GetWorldItemData(Tile(step, 1)));
    if (!portal) throw ScriptFailure("no portal stands there");
    portal->entryPointID = step.Word(3);
    portal->targetWorldID = step.Word(4);
    portal->targetEntryPointID = step.Word(5);
    return true;
}

// "publish COURSE": the staged world becomes that world of the script's server, if nobody has been there yet.
bool Publish(ScriptStep& step) {
    const auto bytes = SimpleBSON::Dump(ShownWorld().world->GetEverythingAsBSON());
    if (!bytes || !WriteFile(Script::SharedFolder() / "worlds" / (step.Word(1) + ".bson"), *bytes))
        throw ScriptFailure("cannot write the world");
    return true;
}

bool Stand(ScriptStep& step) {
    std::size_t next = 1;
    const auto named = Places::ReadTile(step, next);
    ShownAvatar().node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(named ? *named : Tile(step, 1)));
    ControllerHelper::brindleCamera->ForceUpdatePosition(false);
    return true;
}
bool Die(ScriptStep& step) {
    const BlockType cause = BlockNamed(step.Word(1));
    Player& avatar = ShownAvatar();
    avatar.KillPlayer(cause);
    avatar.AllowResurrect(avatar.GetPlayerMapPoint());
    return true;
}
bool Zoom(ScriptStep& step) {
    ControllerHelper::brindleCamera->SetZoomValueTo(float(step.Number(1)));
    return true;
}
bool Light(ScriptStep& step) {
    StagedWorld().ChangeLighting(Value<LightingType>(step));
    return true;
}
bool ShowWeather(ScriptStep& step) {
    StagedWorld().ChangeWeather(Value<WeatherType>(step));
    return true;
}
// "fog NetherWorld": as in a world of that type.
bool LayFog(ScriptStep& step) {
    StagedWorld();
    StaticPlayer::playerData->currentWorldType = Value<WorldType>(step);
    Traps::InstantiateFogOfWar();
    Traps::UpdateFogOfWarByPlayerMapPoint(ShownAvatar().GetPlayerMapPoint());
    return true;
}
bool Backdrop(ScriptStep& step) {
    StagedWorld().ChangeBackground(Value<LayerBackgroundType>(step));
    return true;
}

const ScriptVerb ENTRY[] = {
    {"put",
     "put SoilBlock 40 31, put SoilBlock near 1 0, put None 38 28 44 31 | puts a block on the tile, or on all tiles "
     "from the lower left one to the upper right one",
     Put},
    {"switch", "switch 40 31, switch 40 31 Left | switches the item there on or off; also turns it that way", Switch},
    {"write", "write 40 31 \"Be nice\" | writes on the sign there; a robot says it", Write},
    {"lay", "lay SoilBlock 250 40 31 | puts a stack of that many on the ground there", Lay},
    {"link",
     "link 40 31 left TEST right | names the portal there \"left\", and makes it lead to the one named \"right\" in "
     "that world; \"\" for this world, or its entrance",
     Link},
    {"dress", "dress 40 31 woman left HatCapRed ShirtHeart | dresses the mannequin there", Dress},
    {"publish", "publish COURSE | turns what was staged into a new world on the script's server, to be played for real",
     Publish},
    {"stand", "stand 40 31, stand tile PortalMineExit | moves the avatar there", Stand},
    {"die", "die FrostTrap | the avatar dies as if by that block, and revives in the same place", Die},
    {"zoom", "zoom 1 | from 0 (far) to 1 (near)", Zoom},
    {"light", "light Dark | sets the world's light", Light},
    {"weather", "weather SnowStorm | sets the world's weather; None ends it", ShowWeather},
    {"fog", "fog NetherWorld | shows the fog of such worlds, which clears where the avatar walks", LayFog},
    {"backdrop", "backdrop NightBackground | sets the landscape behind the world", Backdrop}};
}  // namespace
