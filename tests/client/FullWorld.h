// A world as full as players can make it, without a server: every tile of every layer is used, and other players stand
// around the local avatar. For measuring the cost of a frame.
#pragma once
#include "base/Files.h"
#include "client/avatar/Player.h"
#include "client/avatar/PlayerPool.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/items/Pets.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"
#include "model/world/creatures/Packets.h"
#include "model/world/enemies/Kinds.h"
#include "model/world/pets/PetConduct.h"
#include "tests/client/Dressed.h"
#include "tests/client/Hear.h"

class FullWorld {
public:
    static constexpr int framesToBuild = 4;
    std::vector<Ref<Player>> others;

    explicit FullWorld(int otherPlayers) {
        if (!Sprites::Find("blocks/SoilBlock")) Sprites::LoadPack(AssetPath("pictures.pack"));
        Layouts::SetFolder(AssetPath("ui"));
        ConfigData::InitConfigData();
        StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
        StaticPlayer::playerData->tutorialState = TutorialState::TutorialCompleted;
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        Scenes::Load(SceneLoader::worldSceneName);
        Frames(3);
        Controller().world->InitWorld("FULL", WorldLayoutType::Basic, "FULL", BasicWorldBiome::Forest);
        document = Filled(*Controller().world).GetEverythingAsBSON();
        Enter();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        Controller().LocalPlayerReadyToPlay();
        for (int i = 0; i < otherPlayers; i++) AddPlayer(i);
        Frames(200);
    }
    ~FullWorld() {
        Scenes::EndAll();
        StaticPlayer::ClearStaticPlayer();
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
    }

    // From the arrival of the document until the world can be drawn.
    void Enter() { Enter(document); }
    static void Enter(const BSONObject& document) {
        WorldLoader(*Controller().world, document).Finish();
        Controller().ReInit();
        Frames(framesToBuild);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; i++) Engine::RunFrame(1 / 60.0f);
    }
    // Fills the inventory with this many different items.
    static void FillBag(int count) {
        PlayerData& me = *StaticPlayer::playerData;
        me.inventorySlots = std::int16_t(std::max<int>(me.inventorySlots, count));
        for (int number = 1; me.inventory.Count() < count; number++)
            if (const auto type = BlockType(number);
                ConfigData::GetBlockTypeInventoryItemType(type) == InventoryItemType::Block)
                me.inventory.Set(InventoryKey(type), 1);
    }
    // Adds happy pets in a passage above the avatar, and returns the last one's id.
    static int AddPets(int count) {
        World& world = *Controller().world;
        const DateTime now = BrindleTime::Get();
        int id = 0;
        for (int i = 0; i < count; i++) {
            const Vector2i p = world.playerStartPosition + Vector2i{2 * i - count, 4};
            for (const int x : {p.x, p.x + 1}) world.SetBlock(BlockType::None, {x, p.y});
            world.SetBlock(BlockType::PetDog, p);
            for (const int x : {p.x, p.x + 1}) Controller().ChangeBlock({x, p.y});
            auto* pet = As<IPet>(world.GetWorldItemData(p));
            pet->name = "Rex " + std::to_string(i);
            pet->lastStatsUpdatedDateTimeTicks = now.ticks;
            pet->hunger = pet->hygiene = pet->happiness = pet->health = 90;
            PetConduct conduct;
            conduct.kind = AIPetType::Dog;
            conduct.way.place = {float(p.x), float(p.y)};
            conduct.Begin(AIPetBehaviorType::Idle, {60, float(i)}, now);
            id = pet->itemId;
            Hear(Message("AIp").Add("AIpd", WritePacket(conduct.Spawning(id, now), CreatureKind::Pet)));
        }
        return id;
    }
    // Adds fifty enemies with a hundred shots, as the server announces them.
    static void AddEnemies() {
        constexpr int enemies = 50, shots = 100;
        for (int id = 1; id <= enemies + shots; id++) {
            const bool isShot = id > enemies;
            const std::int64_t now = BrindleTime::Get().ticks;
            const CreaturePacket packet{
                .time = now,
                .id = id,
                .command = CreatureCommand::SpawnWithParameters,
                .behavior = std::int16_t(isShot ? AIBehaviorType::ProjectileNonColliding : AIBehaviorType::PingPong),
                .behaviorStart = now - 2 * TimeSpan::ticksPerSecond,
                .parameters = isShot ? std::vector{0.1f, 0.0f, 60.0f} : std::vector{0.5f, 0.5f},
                .type = std::int16_t(isShot ? AIEnemyType::RobeCasterSpell : AIEnemyType::FlameBallAir),
                .place = {float(10 + id % 60), float(31 + id % 9)},
                .parent = isShot ? 1 : -1};
            Hear(Message("AI").Add("AId", WritePacket(packet, CreatureKind::Enemy)));
        }
    }

private:
    static WorldController& Controller() { return *ControllerHelper::worldController; }

    static World& Filled(World& world) {
        using enum BlockType;
        constexpr BlockType blocks[] = {SoilBlock, Torch, WoodenChair, CastleDoor, Sunflower, SmallChest, WoodenTable};
        for (Vector2i p; p.x < world.worldSizeX; p.x++)
            for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
                const int kind = p.x * 7 + p.y * 3;
                world.SetBlock(CaveWall, p, LayerType::Background);
                if (p != world.playerStartPosition) world.SetBlock(blocks[kind % int(std::size(blocks))], p);
                if (kind % 3 == 0) world.SetBlock(Water, p, LayerType::Water);
            }
        return world;
    }

    void AddPlayer(int index) {
        Node* avatar = ControllerHelper::playerPool->GetNewRemotePlayerSceneObject();
        const Vector2i place = Controller().world->playerStartPosition + Vector2i{index % 10 - 5, index / 10 - 2};
        avatar->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(place));
        Player* player = avatar->GetComponent<Player>();
        player->isLocalPlayer = false;
        player->SetPlayerData(Dressed(index));
        player->MyStart();
        player->ResetForPlayerPool();
        others.push_back(player);
    }

    BSONObject document;
};
