#include "localserver/Room.h"

#include "base/Files.h"
#include "base/Log.h"
#include "localserver/Session.h"
#include "net/bson/SimpleBSON.h"
#include "world/model/WorldLoader.h"

Room::Room(const std::string& worldName, BasicWorldBiome biome, const std::filesystem::path& file) : file(file) {
    const auto bytes = ReadBinaryFile(file);
    world.InitWorld(worldName, bytes ? WorldLayoutType::EmptyWhenIniting : WorldLayoutType::Basic, worldName, biome);
    if (bytes)
        WorldLoader(world, SimpleBSON::Load(*bytes)).Finish();
    else
        isChanged = true;
}

void Room::Save() {
    if (!isChanged) return;
    const auto bytes = SimpleBSON::Dump(world.GetEverythingAsBSON());
    isChanged = !bytes || !WriteFile(file, *bytes);
}

void Room::SendToAll(const BSONObject& message, const Session* except) const {
    for (Session* player : players)
        if (player != except) player->SendFromRoom(message);
}
