// Battles: blows that hurt, who wins them, and the locks that begin and end them.
#include "localserver/answers/Battles.h"

#include "base/Random.h"
#include "localserver/Gains.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/Prizes.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/player/Condition.h"
#include "model/player/Potions.h"
#include "model/requests/Message.h"
#include "model/world/LockAccess.h"

using enum BlockType;

namespace {
// --- Blows

BlockType WeaponOf(const PlayerData& player) { return player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]; }

// What perks add to a blow, as a share of it.
float ShareOfPerks(const PlayerData& striker) {
    const HandItemType hand = ConfigData::GetBlockHandItemType(WeaponOf(striker));
    const bool shoots = hand == HandItemType::Gun, isWhole = striker.health >= striker.GetMaxHitPoints();
    const struct {
        PerksType perk;
        float share;
        bool counts = true;
    } shares[] = {{PerksType::HereComesThePain, PerkData::hereComesThePain},
                  {PerksType::HeavyHit, PerkData::heavyHit_Damage},  // clients with it strike less often
                  {PerksType::Kamikaze, PerkData::kamikaze_Damage},
                  {PerksType::MeleeMadness, PerkData::meleeMadness, !shoots},
                  {PerksType::Bullseye, PerkData::bullseye, shoots},
                  {PerksType::HealthyHit, isWhole ? PerkData::healthyHit_Full : PerkData::healthyHit_Less},
                  {PerksType::FierceCompanion, PerkData::fierceCompanion, striker.familiarBlockType != None}};
    float sum = 0;
    for (const auto& [perk, share, counts] : shares)
        if (counts && striker.GetIsPerkActive(perk)) sum += share;
    return sum;
}
}  // namespace

Blow StrikeOf(const PlayerData& striker, const EnemyElements& protection) {
    constexpr int fist = 40, least = 10;
    const BlockType weapon = WeaponOf(striker);
    const EnemyElements harm{.physical = std::max(fist, ConfigData::GetBattleDamage(weapon)),
                             .fire = ConfigData::GetFireElement(weapon),
                             .water = ConfigData::GetWaterElement(weapon),
                             .earth = ConfigData::GetEarthElement(weapon),
                             .air = ConfigData::GetAirElement(weapon),
                             .light = ConfigData::GetLightElement(weapon),
                             .dark = ConfigData::GetDarkElement(weapon)};
    const float boost =
        PotionLogic::GetBattleDamageMultiplierForBuffType(PotionAtWork(striker)) * (1 + ShareOfPerks(striker));
    int chance = everybodysCritChance + ConfigData::GetCritChance(weapon);
    if (striker.GetIsPerkActive(PerksType::CriticalStrike)) chance += PerkData::criticalStrike;
    const bool isCritical = Random::Range(0, 100) < chance;
    const int damage = std::max(least, int(float(HarmThrough(harm, protection)) * boost + 0.5f));
    return {damage * (isCritical ? int(ConfigData::criticalDamageMultiplier) : 1), isCritical};
}

namespace {
// By the rules of the place. True if no health is left.
bool TakeHealth(Session& victim, int force) {
    const World& world = victim.room->world;
    return victim.account->record.HitPlayer(force, world.IsBattleOn(victim.MapPoint()),
                                            ConfigData::IsHealthRegenerationOnByWorldType(world.worldType));
}
double HealthOf(const PlayerData& player) { return double(std::max(0.0f, player.GetHealthFromZeroToOne())); }

// --- Scores, kept beside the world. Battles of factions have a board of their own.

struct Board {
    const char *document, *resetRequest;
    BlockType block;
};
constexpr Board everybodys{"battles", "ResetPvpScoreBoard", BattleScoreBoard},
    factions{"factionbattles", "ResetFactionPvpScoreBoard", BattleScoreBoardFaction};

KeptDocument& ScoresOf(Session& session, const Board& board) {
    return session.server.Document(board.document, session.room->world.worldName);
}

enum Column : std::size_t { Kills, Deaths };
// Adds one to the player's score, and returns the new value.
std::int32_t Count(Session& session, const Board& board, Column column) {
    KeptDocument& scores = ScoresOf(session, board);
    const std::string& playerId = session.account->id;
    const BSONValue* before = scores.content.Find(playerId);
    std::vector<std::int32_t> score = before ? before->int32ListValue() : std::vector<std::int32_t>{0, 0};
    const std::int32_t now = ++score.at(column);
    scores.content.Set(playerId, score);
    scores.isChanged = true;
    return now;
}

template <const Board& board>
void AnswerScores(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    struct Row {
        std::string id;
        std::int32_t kills, deaths;
    };
    std::vector<Row> rows;
    const BSONObject& scores = ScoresOf(session, board).content;
    for (const std::string& id : scores.Keys()) {
        const auto score = scores[id].int32ListValue();
        rows.push_back({id, score.at(Kills), score.at(Deaths)});
    }
    std::ranges::stable_sort(rows, [](const Row& a, const Row& b) {
        return std::tuple(-a.kills, a.deaths) < std::tuple(-b.kills, b.deaths);
    });
    std::vector<std::string> ids;
    std::vector<std::int32_t> kills, deaths;
    for (const Row& row : rows) {
        ids.push_back(row.id);
        kills.push_back(row.kills);
        deaths.push_back(row.deaths);
    }
    session.Send(Message(request["ID"].stringValue())
                     .Add(NetStrings::friendIDs, ids)
                     .Add(NetStrings::PvpKills, kills)
                     .Add(NetStrings::PvpDeaths, deaths));
}

template <const Board& board>
void AnswerForget(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    if (world.GetBlockType(p) != board.block || !world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record))
        return;
    KeptDocument& scores = ScoresOf(session, board);
    scores.content = {};
    scores.isChanged = true;
}

// --- The last blow

void Defeat(Session& victim, Session& striker, BattleState battle) {
    constexpr int gems = 3;
    const int experience = Prizes::WithClanBonus(striker.account->record, 20);
    victim.isBeaten = true;
    TellDeath(victim, WeaponOf(striker.account->record), victim.MapPoint());
    const Board& board = battle == BattleState::FactionBattle ? factions : everybodys;
    const auto news = [&] {
        return Message("PK").Add("U", victim.account->id).Add(NetStrings::DmgDealerID, striker.account->id);
    };
    victim.Send(news().Add(NetStrings::PvpDeaths, Count(victim, board, Deaths)));
    striker.Send(news()
                     .Add(NetStrings::PvpKills, Count(striker, board, Kills))
                     .Add("XP", experience)
                     .Add(NetStrings::GemAmount, gems));
    GiveExperience(striker, experience, Told::ByAnswer);
    striker.account->record.AddGems(gems);
    striker.account->isChanged = true;
    CountDeed(striker, {ExtraArgsType::BattleKill});
}

bool MayHurt(const World& world, const Session& striker, const Session& victim) {
    const BattleState battle = world.GetBattleState(victim.MapPoint());
    if (battle == BattleState::Off || world.GetBattleState(striker.MapPoint()) != battle) return false;
    return battle != BattleState::FactionBattle ||
           ConfigData::AreEnemies(striker.account->record.clanFaction, victim.account->record.clanFaction);
}

// In a battle a blow hurts. Elsewhere it only pushes, unless the world's owner doesn't want that.
void AnswerStrike(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BSONValue* words = request.Find("RHTI");
    const int cry = words ? words->int32Value() : -1;
    if (!session.isInside || session.isBeaten) return;
    const World& world = session.room->world;
    Session* victim = session.server.FindSession(request["TuID"].stringValue());
    if (!victim || victim == &session || victim->room != session.room || !victim->isInside || victim->isBeaten) return;
    const PlayerData& striker = session.account->record;
    const PlayerData& beaten = victim->account->record;
    if (IsBroken(striker, WeaponOf(striker)) ||
        !session.Reaches(victim->MapPoint(), ConfigData::GetBlockOwnRange(WeaponOf(striker))) ||
        !session.Of<Arm>().pace.Use())
        return;

    const bool hurts = MayHurt(world, session, *victim);
    if (!hurts && world.lockWorldDataHelper && !world.lockWorldDataHelper->punchingAllowed) return;
    const Blow dealt = hurts ? StrikeOf(striker, ProtectionOf(beaten.hotSpotsBlockTypes)) : Blow{};
    const bool confuses =
        hurts && striker.GetIsPerkActive(PerksType::ConfusingBlow) && Random::Value() < PerkData::confusingBlow;
    const bool isLast = hurts && TakeHealth(*victim, dealt.damage);
    const auto news = [&](const char* id) {
        Message blow(id);  // nothing else from the request: the striker doesn't decide what the blow does
        blow.Add("U", striker.playerId).Add("TuID", beaten.playerId).Add(p).AddIf(cry >= 0, "RHTI", cry);
        if (!hurts) return blow;
        blow.Add(NetStrings::BattleDamage, dealt.damage).Add(NetStrings::HealthBarValue, HealthOf(beaten));
        return blow.AddIf(dealt.isCritical, NetStrings::IsCrit, true).AddIf(confuses, "CelBF", true);
    };
    session.room->SendToAll(news("HOP"), &session);
    session.Send(news("HOPC"));
    if (isLast) Defeat(*victim, session, world.GetBattleState(victim->MapPoint()));
}

// Damage by blocks. The client has already subtracted it.
void AnswerHarm(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    const std::int32_t block = request["DBl"].int32Value();
    if (!IsBlockType(block)) throw BSONError("there is no such block");
    Hurt(session, GetHitForceOn(session.account->record, BlockType(block)));
}
// A perk lets players explode when they die. Where no battle is on, that only throws others back.
void AnswerBurst(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    const Vector2i burst{request["Mp1X"].int32Value(), request["Mp1Y"].int32Value()};
    const World& world = session.room->world;
    if (world.IsBattleOn(burst) && world.IsBattleOn(session.MapPoint())) Hurt(session, PerkData::explodingGuts_Damage);
}

void AnswerBackToLife(Session& session, const BSONObject& request) {
    if (!session.isInside || !std::exchange(session.Of<Death>().isTold, false)) return;
    session.isBeaten = false;
    session.account->record.ResetHealth();
    session.Relay(request);
}

// --- Locks begin and end battles

// All in one change, as each one makes every barrier of the world look up whose land it is on.
void SetBattles(Session& session, const std::vector<std::int32_t>& lockIds, bool isOn) {
    Room& room = *session.room;
    const PlayerData& player = session.account->record;
    std::vector<std::pair<Vector2i, LockData*>> locks;
    room.world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        auto* lock = As<LockData>(item);
        if (lock && ConfigData::IsBlockLockBattle(lock->blockType) && lock->isBattleOn != isOn &&
            std::ranges::count(lockIds, lock->itemId) > 0 &&
            (HasSomeAccess(room.world, *lock, player) || player.IsStaff()))
            locks.emplace_back(p, lock);
    });
    if (locks.empty()) return;
    ChangeBattles(room, [&] {
        for (const auto& [p, lock] : locks) lock->isBattleOn = isOn;
    });
    for (const auto& [p, lock] : locks) room.TellItem(p, player.playerId);
}

void AnswerBattle(Session& session, const BSONObject& request) {
    if (session.isInside) SetBattles(session, {request["IID"].int32Value()}, request["BOn"].boolValue());
}
void AnswerEndOfBattles(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    std::vector<std::int32_t> locks = request[NetStrings::ItemIdList].int32ListValue();
    locks.resize(std::min(locks.size(), session.room->world.lockSmallDataHelper.size() + 1));  // there can't be more
    SetBattles(session, locks, false);
}

// Players who rest outside a battle have full health again after some seconds. Clients then refill the bars themselves.
void HealTheRested(Room& room, double) {
    if (!ConfigData::IsHealthRegenerationOnByWorldType(room.world.worldType)) return;
    for (const Session* each : room.players)
        if (PlayerData& player = each->account->record; each->isInside && !each->isBeaten &&
                                                        player.health != player.GetMaxHitPoints() &&
                                                        !room.world.IsBattleOn(each->MapPoint()))
            player.CheckIfPlayerCouldBeRevived();
}
const RoomClock ENTRY{HealTheRested};

const Gifts ENTRY{
    {LockBattle, 1},        {BattleBarrierBasic, 2}, {BattleScoreBoard, 1},  {WeaponGunLaserScifi, 1},
    {WeaponGunRevolver, 1}, {SpikeTrap, 3},          {FireTrap, 2},          {SlimeShooterTrap, 2},
    {LaserBeamTrap, 1},     {AlienPoisonPlant, 1},   {LockBattleFaction, 1}, {BattleScoreBoardFaction, 1}};

const RequestTable ENTRY{{"HOP", AnswerStrike},
                         {"TDmg", AnswerHarm},
                         {"TDmgEP", AnswerBurst},
                         {"Rez", AnswerBackToLife},
                         {"SEBbR", AnswerBattle},
                         {"TABL", AnswerEndOfBattles},
                         {"GPvPSb", AnswerScores<everybodys>},
                         {"GPvPFSb", AnswerScores<factions>},
                         {everybodys.resetRequest, AnswerForget<everybodys>},
                         {factions.resetRequest, AnswerForget<factions>}};
}  // namespace

void Hurt(Session& victim, int force) {
    TakeHealth(victim, force);
    victim.Relay(Message("SHb").Add(NetStrings::HealthBarValue, HealthOf(victim.account->record)));
}

void ChangeBattles(Room& room, const std::function<void()>& change) {
    std::vector<std::pair<Vector2i, bool>> barriers;
    std::vector<std::pair<Session*, BattleState>> fighters;
    for (Session* each : room.players) fighters.emplace_back(each, room.world.GetBattleState(each->MapPoint()));
    room.world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        if (As<IBattleBarrier>(item)) barriers.emplace_back(p, room.world.IsBattleOn(p));
    });
    change();
    for (const auto& [each, before] : fighters)
        if (const BattleState now = room.world.GetBattleState(each->MapPoint());
            now != BattleState::Off && now != before)
            BeginBattleAround(each->account->record);
    for (const auto& [p, wasOn] : barriers) {
        if (room.world.IsBattleOn(p) == wasOn) continue;
        auto* barrier = As<IBattleBarrier>(room.world.GetWorldItemData(p));
        barrier->isOpen = !barrier->isOpen;
        barrier->isAnimationOn = !barrier->isOpen;
        room.TellItem(p);
    }
}
