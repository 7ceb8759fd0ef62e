// Shortcuts for developers: a world in a file, single layers of it, items used without a question.
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Files.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/DarkController.h"
#include "client/view/Fireworks.h"
#include "client/view/TileView.h"
#include "client/world/Presenter.h"
#include "model/bson/SimpleBSON.h"
#include "model/transport/Lzma.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

namespace {
bool Save(ScriptStep& step) {
    const auto document = SimpleBSON::Dump(ShownWorld().world->GetEverythingAsBSON());
    if (!document || !WriteFile(step.Word(1), EncodeLzmaAlone(*document)))
        throw ScriptFailure("cannot write the world");
    return true;
}

// If the file is damaged, the current world stays. Only this client sees the loaded one.
bool Load(ScriptStep& step) {
    WorldController& controller = ShownWorld();
    const auto packed = ReadBinaryFile(step.Word(1));
    if (!packed) throw ScriptFailure(step.Word(1) + " File not found");
    auto loaded = std::make_unique<World>(ScenePresenter());
    try {
        loaded->InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "WorldName", BasicWorldBiome::Forest);
        WorldLoader(*loaded, SimpleBSON::Load(DecodeLzmaAlone(*packed))).Finish();
    } catch (const std::runtime_error& problem) {
        throw ScriptFailure(problem.what());
    }
    controller.world = std::move(loaded);
    SessionState::world = controller.world.get();
    NoteStagedWorld();
    controller.SetBackground(controller.world->worldBackground);
    for (Vector2i p; p.x < controller.world->worldSizeX; p.x++)
        for (p.y = 0; p.y < controller.world->worldSizeY; p.y++) {
            for (const LayerType layer : {LayerType::Block, LayerType::Background, LayerType::Water})
                controller.ChangeBlock(p, layer);
            if (const SeedData* seed = controller.world->GetSeedDataAt(p))
                controller.SetupOrResetupVisualTree(p, *seed, false);
        }
    return true;
}

bool ShowLayer(ScriptStep& step) {
    ShownWorld();
    const auto layer = Named<TilePart>(step.Word(1));
    if (!layer || *layer >= TilePart::Count) throw ScriptFailure("there is no layer \"" + step.Word(1) + "\"");
    TileView& tiles = *ControllerHelper::tileView;
    for (Vector2i p; p.x < tiles.Width(); p.x++)
        for (p.y = 0; p.y < tiles.Height(); p.y++) tiles.At(*layer, p).visible = step.Word(2) == "on";
    return true;
}

bool Darken(ScriptStep&) {
    ShownWorld();
    DarkController::Toggle();
    return true;
}

bool LightFirework(ScriptStep& step) {
    Fireworks::Launch(BlockNamed(step.Word(1)), ShownAvatar());
    return true;
}

// Without the inventory's question beforehand.
bool UseUp(ScriptStep& step) {
    ShownWorld();
    ControllerHelper::gameplayUI->inventoryControl->UseConsumable(InventoryKey(BlockNamed(step.Word(1))));
    return true;
}

const ScriptVerb ENTRY[] = {
    {"use", "use OrbWeatherHeavyRain | the player uses up an item from the inventory", UseUp},
    {"save", "save FILE | saves the world as it is shown", Save},
    {"load", "load FILE | shows a saved world", Load},
    {"layer", "layer Block off, layer Block on | hides or shows the Block, Background, Water or Wiring layer",
     ShowLayer},
    {"darken", "darken | makes it dark around the avatar; again: ends that", Darken},
    {"firework", "firework FireworksHuge1 | the avatar lights one, for free", LightFirework}};
}  // namespace
