#include "localserver/Room.h"

#include "base/Log.h"
#include "base/Time.h"
#include "localserver/Furniture.h"
#include "localserver/Session.h"
#include "localserver/answers/Containers.h"
#include "localserver/answers/HeldTiles.h"
#include "localserver/answers/HubCharacters.h"
#include "localserver/answers/Lessons.h"
#include "localserver/answers/WorldEvents.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Signs.h"
#include "model/requests/Message.h"
#include "model/world/WorldLoader.h"

namespace {
// Next to the entrance, if the ground is level there. Everybody reads it in their own language.
void PutUpSign(World& world, const char* textKey) {
    const Vector2i p = world.playerStartPosition + Vector2i{-1, 0};
    if (world.GetBlockType(p + Vector2i{0, -1}) == BlockType::None) return;
    world.SetBlock(BlockType::None, p);
    world.SetBlock(BlockType::SignLocalized, p);
    if (auto* sign = As<ISign>(world.GetWorldItemData(p))) sign->text = textKey;
}
// An empty world's entrance hangs in the air: players who jump down need a way up again, and the sign needs ground.
void BuildStepsTo(World& world, Vector2i entrance) {
    for (int down = 1; world.GetBlockType(entrance + Vector2i{0, -down}) == BlockType::None; down++)
        for (int aside = -down; aside <= down; aside++)
            world.SetBlock(BlockType::SoilBlock, entrance + Vector2i{aside, -down});
}

// The square has room for residents who found no place on the old hills, and building it may have moved the others.
// True if their tiles were marked again.
bool MarkResidents(World& world, Furniture::Places& furniture, bool haveMoved) {
    std::vector<Vector2i>& marks = furniture["residents"];
    if (!haveMoved && !marks.empty()) return false;
    HubResidents::PutUpMissing(world);
    marks = HubResidents::PlacesIn(world);
    marks.insert(marks.begin(), world.playerStartPosition);
    return true;
}
}  // namespace

Room::Room(const std::string& worldName, BasicWorldBiome biome, const std::optional<ByteArray>& document)
    : Kept(kind, worldName) {
    if (IsHub(worldName)) biome = BasicWorldBiome::Alien;  // as its planet in the menu promises
    world.InitWorld(worldName, document ? WorldLayoutType::EmptyWhenIniting : WorldLayoutType::Basic, worldName, biome);
    if (document) {
        const BSONObject saved = WorldLoader::ReadDocument(*document);
        WorldLoader(world, saved).Finish();
        AddMissingRecords(world);
        if (const BSONValue* names = saved.Find("furniture"))
            for (const std::string& name : BSONObject(*names).Keys())
                if (const auto tiles = (*names)[name].vector2iListValue(); !tiles.empty()) furniture[name] = tiles;
        if (const BSONValue* ids = saved.Find("rubbish")) rubbish = ids->int32ListValue();
    } else {
        BuildStepsTo(world, world.playerStartPosition);
        PutUpSign(world, IsHub(worldName) ? "HUB_SIGN" : "WELCOME_SIGN");
    }
    const bool hasNewResidents = IsHub(worldName) && HubResidents::PutUpMissing(world);
    const bool hasNewFurniture = Furniture::PutUpMissing(world, furniture);
    const bool areMarkedAnew = IsHub(worldName) && MarkResidents(world, furniture, hasNewResidents || hasNewFurniture);
    PrepareForEvents(world);
    isChanged = !document || areMarkedAnew || hasNewFurniture;
    HeldTiles::FreeAll(*this);
}

Room::Room(WorldType type) : Kept(kindOfRuns, ConfigData::GetWorldNameFromWorldType(type)) { world.InitEmpty(type); }

BSONObject Room::Written() const {
    BSONObject document = WorldLoader::WriteDocument(world), places;
    for (const auto& [name, tiles] : furniture) places.Set(name, tiles);
    if (!furniture.empty()) document.Set("furniture", places);
    if (!rubbish.empty()) document.Set("rubbish", rubbish);
    return document;
}

bool Room::IsHub(const std::string& worldName) {
    return ConfigData::GetWorldTypeByWorldName(worldName) == WorldType::VantoraStation;
}

void RoomClock::RunAll(Room& room) {
    const double now = MonotonicSeconds(), last = std::exchange(room.lastClock, room.players.empty() ? 0 : now);
    if (room.players.empty()) return;
    room.lastVisit = now;
    for (const RoomClock* each : Entered<RoomClock>::All()) try {
            each->run(room, last > 0 ? now - last : 0);
        } catch (const std::exception&) {
            LogException("running a clock in " + room.world.worldName);
        }
}

void Room::SendToAll(const BSONObject& message, const Session* except) const {
    const ByteArray written = SimpleBSON::Dump(message).value();
    if (players.size() > 1) bytesSent += written.size();
    for (Session* player : players)
        if (player != except) player->SendFromRoom(written);
}

void Room::Tell(const BSONObject& message, const Session* except) {
    isChanged = true;
    SendToAll(message, except);
}

void Room::TellItem(Vector2i p, const std::string& playerId) {
    if (const WorldItem item = world.GetWorldItemData(p))
        Tell(Message("WIU").Add(p).Add(*item).AddIf(!playerId.empty(), "U", playerId));
}

namespace {
BSONObject NewCollectable(const CollectableData& collectable) {
    BSONObject news = collectable.GetAsBSON();
    news.Set("ID", "nCo");
    return news;
}
}  // namespace

bool Room::MakeRoom() {
    while (world.IsCollectableAmountFull() && !rubbish.empty()) TakeAway(rubbish.front());
    return !world.IsCollectableAmountFull();
}
void Room::TakeAway(std::int32_t id, const Session* taker) {
    std::erase(rubbish, id);
    world.RemoveCollectableIfPossible(id);
    Tell(Message("RC").Add(CollectableData::idKey, id), taker);
}
bool Room::Drop(CollectableData collectable, Vector2i p, bool isRubbish) {
    if (!MakeRoom()) return false;
    const CollectableData& lying = world.AddCollectable(std::move(collectable), p);
    if (isRubbish) rubbish.push_back(lying.id);
    Tell(NewCollectable(lying));
    return true;
}
void Room::DropGems(int amount, Vector2i p) {
    for (const CollectableData& gem : world.AddCollectableGems(amount, p)) Tell(NewCollectable(gem));
}
