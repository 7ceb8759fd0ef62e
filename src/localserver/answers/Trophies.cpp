#include "localserver/answers/Trophies.h"

#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/WorldRegister.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

InventoryRecord Engrave(BlockType trophy, const std::string& winner, std::int64_t ticks, const std::string& world) {
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(trophy);
    if (auto* award = As<AwardTrophyInventoryData>(record)) {
        award->winnerName = winner;
        award->awardedTicks = ticks;
    } else if (auto* award = As<WotwTrophyInventoryData>(record)) {
        award->winnername = winner;
        award->awardedticks = ticks;
        award->worldname = world;
    }
    return record;
}

// --- The world of the week's stands ready for its owner when he comes next. One that finds no room waits.

namespace {
void GiveTrophies(Session& session) {
    constexpr int daysOfWeek = 7;
    Account& account = *session.account;
    WorldRegister& worlds = session.server.Of<WorldRegister>();
    for (const auto& [world, monday] : worlds.WorldsOfTheWeek()) {
        if (monday.AddDays(daysOfWeek) > BrindleTime::Get() || worlds.All().at(world).owner != account.id) continue;
        KeptDocument& given = session.server.Document("worldsoftheweek", world);
        const std::string week = std::to_string(monday.ticks / TimeSpan::ticksPerDay);
        constexpr BlockType trophy = BlockType::WotwTrophy;
        const InventoryRecord record = Engrave(trophy, account.name, monday.ticks, world);
        if (given.content.ContainsKey(week) || account.Take({trophy, 1, InventoryKey(trophy).itemType, record}) < 1)
            continue;
        given.content.Set(week, account.id);
        given.isChanged = true;
    }
}
const Source ENTRY{[] { return Yields{{.things = {BlockType::WotwTrophy}}}; }};
const Happenings ENTRY{.loggedIn = GiveTrophies};
}  // namespace
