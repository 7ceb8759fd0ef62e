// What entering a world costs, from the server's document to tiles that are ready to draw. Wanted: 100 ms.
#include "base/Files.h"
#include "bench/Bench.h"
#include "config/csv/Tables.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "net/bson/SimpleBSON.h"
#include "net/client/ControllerHelper.h"
#include "net/client/SceneLoader.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"
#include "world/model/WorldLoader.h"

namespace {
void EnterWorld(Stopwatch& watch) {
    ConfigData::InitConfigData();
    Sprites::LoadPack(AssetPath("pictures.pack"));
    StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
    World generated;
    generated.InitWorld("1", WorldLayoutType::Basic, "BENCH", BasicWorldBiome::Forest);
    const ByteArray bytes = *SimpleBSON::Dump(generated.GetEverythingAsBSON());

    Scenes::Load(SceneLoader::worldSceneName);
    for (int i = 0; i < 3; i++) Engine::RunFrame(0.016f);
    WorldController& controller = *ControllerHelper::worldController;
    watch.Start();
    for (int i = 0; i < 10; i++) {
        WorldLoader(*controller.world, SimpleBSON::Load(bytes)).Finish();
        controller.ReInit();
        watch.Lap();
    }
    watch.Note(fmt::format("{} x {} tiles, {} bytes", generated.worldSizeX, generated.worldSizeY, bytes.size()));
    Scenes::EndAll();
    StaticPlayer::ClearStaticPlayer();
}
const Benchmark enter{"world entered", EnterWorld};
}  // namespace
