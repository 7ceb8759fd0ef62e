#include "localserver/answers/Trophies.h"

#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Notices.h"
#include "localserver/answers/WorldRegister.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/ChatNews.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

namespace {
// "PRIZE_OF_WEEK;MEADOW": a text's key, and what it is about.
void TellOfPrize(Session& session, const std::string& text) {
    Notices::Tell(session.server, session.account->id,
                  fmt::format("{};PRIZE_TITLE;{}", int(OfflineMessageType::Custom), text));
}
}  // namespace

void Award(Session& session, const std::vector<BlockType>& prizes) {
    if (prizes.empty()) return;
    for (const BlockType prize : prizes) GiveItem(session, InventoryKey(prize));
    TellOfPrize(session, "PRIZE_TEXT");
}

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

// --- The trophy for a world of the week: its owner gets it at the next login, or later if there is no room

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
        constexpr double untilLoggedIn = 1;
        session.Later(untilLoggedIn, [&session, text = "PRIZE_WORLD_OF_WEEK;" + world] { TellOfPrize(session, text); });
    }
}
const Source ENTRY{[] { return Yields{{.things = {BlockType::WotwTrophy}}}; }};
const Happenings ENTRY{.loggedIn = GiveTrophies};
}  // namespace
