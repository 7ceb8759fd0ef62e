// Every type of message, with values that a real server would never send. They may have no effect or show nonsense, but
// the game must go on.
#include <gmock/gmock.h>
#include <random>

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "model/bson/SimpleBSON.h"
#include "model/items/DataFactory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
class Nonsense {
public:
    explicit Nonsense(const World& world) : world(world) {}

    // Creates a message with most of the keys that handlers read, some with values of the right type and some of
    // others.
    BSONObject Make(const std::string& id) {
        BSONObject message;
        message.Set("ID", id);
        for (const char* key : {"U", "TuID", "DDID"})
            Put(message, key, Pick<const char*>({"me", "other", "nobody", ""}));
        const Vector2i p{Coordinate(world.worldSizeX), Coordinate(world.worldSizeY)};
        for (const char* key : {"x", "0x", "1x", "Mp1X"})
            Put(message, key, Roll(2) ? p.x : Coordinate(world.worldSizeX));
        for (const char* key : {"y", "0y", "1y", "Mp1Y"})
            Put(message, key, Roll(2) ? p.y : Coordinate(world.worldSizeY));
        for (const char* key : {"BlockType", "BT", "hBlock", "TT", "DBBT", "RecallBT", "DBl", "audioBlockType"})
            Put(message, key, Roll(9) ? Roll(blockTypeCount) : Number());
        for (const char* key : {"IK",
                                "Amt",
                                "SMt",
                                "SMv",
                                "hIndex",
                                "aN",
                                "FAMaN",
                                "a",
                                "d",
                                "dir",
                                "wto",
                                "bgT",
                                "mI",
                                "GMode",
                                "dU",
                                "RHTI",
                                "BDmg",
                                "SCI",
                                "SCIbo",
                                "Ctry",
                                "SIc",
                                "pAS",
                                "CmR",
                                "CF",
                                "CD",
                                "PR",
                                "XP",
                                "xpLvL",
                                "pS",
                                "audioType",
                                "OuijaBoardText",
                                "TagToSet",
                                "Idx",
                                "Gnd",
                                "Ct",
                                "CollectableID",
                                "GrowthDuration",
                                "HarvestSeeds",
                                "InventoryType",
                                "Amount",
                                "GemType"})
            Put(message, key, Number());
        for (const char* key :
             {"S", "BewF", "SFe", "DnDe", "tp", "iFML", "IsVIP", "ItsNewWIB", "Mixed", "IsGem", "CelBF"})
            Put(message, key, Roll(2) == 0);
        for (const char* key : {"T", "DT", "GrowthEndTime"}) Put(message, key, std::int64_t(Number()) * Number());
        for (const char* key : {"FN", "UN", "CG", "ER", "msg"})
            Put(message, key, std::string(std::size_t(Roll(40)), 'x'));
        for (const char* key : {"HBv", "PosX", "PosY"}) Put(message, key, double(Number()) / 3);
        for (const char* key : {"RHs", "MpMGst", "spots"}) Put(message, key, std::vector{Number(), Number()});
        if (const WorldItem item = DataFactory::SpawnDataClassForEnum(AnyBlock(), Number()))
            Put(message, "WiB", Spoilt(item->GetAsBSON()));
        if (const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(AnyBlock()))
            Put(message, "IDK", Spoilt(record->GetAsBSON()));
        for (const char* key : {"WirB", "Wf", "Wt"}) Put(message, key, Wires());
        if (id.starts_with("SInv")) Put(message, "IK", ByteArray(std::size_t(Roll(30)), std::uint8_t(Roll(256))));
        const BSONObject item = Document({{"ik", Number()}, {"amount", Number()}});
        for (const char* key : {"aAddI", "aRmI"}) Put(message, key, *SimpleBSON::Dump(item));
        Put(message, "rI", Document({{"BlockType", Number()}, {"Amount", Number()}, {"InventoryType", Number()}}));
        return message;
    }
    int Roll(int below) { return int(dice() % unsigned(below)); }

private:
    template <class T>
    T Pick(std::initializer_list<T> from) {
        return from.begin()[Roll(int(from.size()))];
    }
    std::int32_t Number() {
        if (Roll(2)) return Roll(40);
        return Pick<std::int32_t>({-1, 255, 256, 4906, 32768, 1 << 24, INT32_MAX, INT32_MIN, -2});
    }
    int Coordinate(int size) { return Roll(8) ? Roll(size) : Pick({-1, size, INT32_MAX, INT32_MIN}); }
    BlockType AnyBlock() { return BlockType(Roll(blockTypeCount)); }
    void Put(BSONObject& message, const char* key, BSONValue value) {
        if (Roll(12) == 0) return;
        message.Set(key, Roll(40) ? std::move(value) : BSONValue("text"));
    }
    BSONObject Spoilt(const BSONObject& document) {
        BSONObject copy;
        for (int i = 0; i < document.Count(); i++) {
            const bool isNumber = document.At(i).valueType() == BSONValue::ValueType::Int32;
            copy.Set(document.Key(i),
                     isNumber && document.Key(i) != "blockType" && Roll(4) == 0 ? BSONValue(Number()) : document.At(i));
        }
        return copy;
    }
    static BSONObject Document(std::initializer_list<std::pair<const char*, BSONValue>> fields) {
        BSONObject document;
        for (const auto& [key, value] : fields) document.Set(key, value);
        return document;
    }
    BSONObject Wires() {
        BSONObject wires;
        const auto gates = {BlockType::WiringLogicGateAND, BlockType::WiringLogicGateRANDOMIZER,
                            BlockType::WiringLogicGateTIMER, BlockType::WiringTriggerLever, BlockType::Door};
        wires.Set("1", Roll(5) ? Pick(gates) : AnyBlock());
        for (const char* key : {"2", "3"})
            wires.Set(key, std::vector<Vector2i>{{Coordinate(world.worldSizeX), Coordinate(world.worldSizeY)},
                                                 {Roll(9), Roll(9)}});
        return wires;
    }

    const World& world;
    std::minstd_rand dice;
};
}  // namespace

TEST(HostileMessages, LeaveTheGameRunning) {
    const auto record = std::make_shared<PlayerData>();
    record->playerId = "me";
    record->tutorialState = TutorialState::TutorialCompleted;
    StaticPlayer::SetPlayerData(record);
    Scenes::Load(SceneLoader::worldSceneName);
    for (int i = 0; i < 5; i++) Engine::RunFrame(0.02f);
    Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    WorldController& controller = *ControllerHelper::worldController;
    controller.world->InitWorld("1", WorldLayoutType::Basic, "TEST", BasicWorldBiome::Forest);
    controller.ReInit();
    for (int i = 0; i < 5; i++) Engine::RunFrame(0.02f);
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    for (int i = 0; i < 5; i++) Engine::RunFrame(0.02f);

    // These end the session or the world, as they should.
    const std::set<std::string> ends = {"DR",
                                        "MB",
                                        "KErr",
                                        "PlayerDataLoadFail",
                                        "PlayerCreationFail",
                                        "DD",
                                        "FastLoginFail",
                                        "KPl",
                                        "MBoC",
                                        "AC",
                                        "IncorrectUser",
                                        "OoIP",
                                        "OoIPC",
                                        "GetWorldError",
                                        "rAI",
                                        "LW",
                                        "VChk",
                                        "GPd",
                                        "Gw",
                                        "GWC"};
    Nonsense nonsense(*controller.world);
    const std::vector<std::string> ids = MessageTable::KnownIds();
    for (int i = 0; i < 8'000; i++) {
        const std::string& id = ids[std::size_t(nonsense.Roll(int(ids.size())))];
        if (ends.contains(id) || id.starts_with("test")) continue;
        BSONObject batch;
        batch.Set("m0", nonsense.Make(id));
        batch.Set("mc", 1);
        NetworkClient::HandleMessages(batch);
        if (i % 50 == 0) Engine::RunFrame(0.02f);
    }
    for (int i = 0; i < 100; i++) Engine::RunFrame(0.02f);

    BSONObject batch;
    batch.Set("m0", Message("SB").Add(Vector2i{5, 50}).Add("BlockType", BlockType::SoilBlock).Document());
    batch.Set("mc", 1);
    NetworkClient::HandleMessages(batch);
    EXPECT_EQ(controller.world->GetBlockType({5, 50}), BlockType::SoilBlock);

    SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
    Scenes::EndAll();
    StaticPlayer::ClearStaticPlayer();
    Physics::Clear();
}
