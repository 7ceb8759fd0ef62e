#include "localserver/answers/Enemies.h"

#include "base/EnumNames.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Loot.h"
#include "model/config/blocks/BlockTable.h"
#include "model/data/Prizes.h"
#include "model/player/Condition.h"
#include "model/requests/Message.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr double secondsBetweenSyncs = 0.5;

struct HasEnemies {};  // for a session that has been told of all enemies, and hears of every change

BSONObject News(const CreaturePacket& packet) {
    return Message("AI").Add(NetStrings::AIEnemyData, WritePacket(packet, CreatureKind::Enemy));
}
}  // namespace

Enemies::Enemies(Room& room) : room(room) {
    if (room.world.aiEnemyState == AIEnemyActionState::None) room.world.aiEnemyState = AIEnemyActionState::Active;
}

Vector2 Enemies::FeetOf(const Session& player) {
    return PositionConversions::ConvertPlayersWorldPointToAccurateMapPointFromFeetForAI(player.position.x,
                                                                                        player.position.y);
}

// --- Who is there

Enemy* Enemies::Find(int id) {
    const auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}

const AIBase* Enemies::FindToucher(int id) const {
    if (const auto found = all.find(id); found != all.end()) return &found->second.body;
    const auto found = ended.find(id);
    return found == ended.end() ? nullptr : &found->second.second;
}

Enemy* Enemies::Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction, const Enemy* maker,
                      std::vector<float> parameters, const Session* target) {
    if (all.empty()) now = std::max(now, DateTime::UtcNow());  // nobody has stepped them for a while
    const EnemySurroundings around{room.world, now, {}, maker ? &maker->body : nullptr};
    std::optional<AIBase> body = AIBase::Spawn(type, place, direction, around);
    if (!body) return nullptr;
    body->id = ++lastId;
    if (!parameters.empty()) {
        body->parameters.front() = std::move(parameters);
        body->Begin(0, around.now, around);
    }
    Enemy& enemy = all[body->id];
    enemy.body = std::move(*body);
    Tell(enemy.body.SpawnPacket(around.now));
    if (maker && enemy.body.GetCurrentAIBehaviorType() == AIBehaviorType::Idle)
        enemy.makerDoes = maker->body.currentBehavior;
    if (target) SetTarget(enemy, target);
    return &enemy;
}

void Enemies::Remove(int id) {
    const auto removed = all.extract(id);
    if (removed.empty()) return;
    AIBase& body = ended[id].second = std::move(removed.mapped().body);
    ended[id].first = now;
    body.isAlive = true;  // as it was when it touched somebody
    // At the first of these messages some enemies only explode.
    for (int i = 0; i < 2; i++) Tell({.time = now.ticks, .id = id, .command = CreatureCommand::Death});
}
void Enemies::Clear() {
    while (!all.empty()) Remove(all.begin()->first);
}

void Enemies::SetState(AIEnemyActionState state) {
    room.world.aiEnemyState = state;
    room.SendToAll(Message("WAIu").Add("WAI", state));
}

// --- What players are told

void Enemies::Tell(const CreaturePacket& packet) const {
    for (Session* player : room.players)
        if (player->Find<HasEnemies>()) player->SendFromRoom(News(packet));
}
void Enemies::TellAll(Session& newcomer) const {
    newcomer.Send(Message("WAIu").Add("WAI", room.world.aiEnemyState));
    for (const auto& [id, enemy] : all) {
        newcomer.Send(News(enemy.body.SpawnPacket(now)));
        if (!enemy.body.targetPlayerID.empty())
            newcomer.Send(News({.time = now.ticks,
                                .id = id,
                                .command = CreatureCommand::UpdateTarget,
                                .target = enemy.body.targetPlayerID}));
    }
    newcomer.Of<HasEnemies>();
}

// --- What they do

EnemySurroundings Enemies::Around(const AIBase& enemy, double ahead) {
    EnemySurroundings around{room.world, now.AddSeconds(ahead)};
    if (const Enemy* maker = enemy.parentID < 0 ? nullptr : Find(enemy.parentID)) around.shooter = &maker->body;
    if (!enemy.targetPlayerID.empty())
        for (const Session* player : room.players)
            if (player->isInside && !player->isBeaten && player->account->id == enemy.targetPlayerID)
                around.target = FeetOf(*player);
    return around;
}

void Enemies::Begin(Enemy& enemy, int behavior, std::vector<float> parameters) {
    // If it is empty, the enemy gets the defaults of its kind.
    if (std::size_t(behavior) < enemy.body.parameters.size())
        enemy.body.parameters[std::size_t(behavior)] = std::move(parameters);
    Tell(enemy.body.SyncPacket(now));
    enemy.body.Begin(behavior, now, Around(enemy.body));
    TellBehavior(enemy);
}

void Enemies::End(Enemy& enemy) {
    Tell(enemy.body.SyncPacket(now));
    enemy.body.End(Around(enemy.body));
    TellBehavior(enemy);
}
void Enemies::TellBehavior(Enemy& enemy) {
    enemy.inBehavior = 0;
    enemy.untilShots.clear();
    Tell(enemy.body.BehaviorPacket(now));
}

void Enemies::SetTarget(Enemy& enemy, const Session* player) {
    const std::string id = player ? player->account->id : "";
    if (enemy.body.targetPlayerID == id) return;
    enemy.body.targetPlayerID = id;
    Tell({.time = now.ticks, .id = enemy.body.id, .command = CreatureCommand::UpdateTarget, .target = id});
}

void Enemies::Step(DateTime time) {
    constexpr double longest = 1;  // the system's clock may be changed
    const double seconds = std::min((time - now).TotalSeconds(), longest);
    if (seconds <= 0) return;
    now = time;
    constexpr double late = 1;  // seconds on the network
    std::erase_if(ended, [&](const auto& each) { return each.second.first.AddSeconds(late) < now; });
    std::vector<int> ids;  // some may end or appear during the loop
    for (const auto& [id, enemy] : all) ids.push_back(id);
    for (const int id : ids)
        if (Enemy* enemy = Find(id)) StepOne(*enemy, seconds);
}

void Enemies::StepOne(Enemy& enemy, double seconds) {
    AIBase& body = enemy.body;
    if (enemy.makerDoes >= 0) {
        const Enemy* maker = Find(body.parentID);
        if (!maker || maker->body.currentBehavior != enemy.makerDoes) return Remove(body.id);
    }
    const int before = body.currentBehavior;
    body.Step(float(seconds), Around(body));
    if (!body.isAlive) return Remove(body.id);
    enemy.inBehavior += seconds;
    if (body.currentBehavior != before) {
        Tell(body.SyncPacket(now));
        TellBehavior(enemy);
    }
    const int id = body.id;
    if (!body.Kind().IsShot() && room.world.aiEnemyState == AIEnemyActionState::Active) Think(*this, enemy, seconds);
    if (!Find(id) || body.Kind().IsShot()) return;
    enemy.untilSync -= seconds;
    if (enemy.untilSync > 0 || body.way.velocity == Vector2{}) return;
    enemy.untilSync = secondsBetweenSyncs;
    Tell(body.SyncPacket(now));
}

// --- How they end

void Enemies::Strike(Enemy& enemy, Session* striker, int damage) {
    enemy.body.health -= std::min(damage, enemy.body.health);
    if (enemy.body.health <= 0) Fall(enemy, striker);
}

void Enemies::Fall(Enemy& enemy, Session* striker) {
    const AIBase fallen = enemy.body;
    enemy.body.Kill(Around(enemy.body));
    if (enemy.body.isAlive) {  // it explodes first
        TellBehavior(enemy);
    } else {
        Remove(fallen.id);
    }
    if (!striker) return;
    if (reward) {
        reward(*striker, fallen);
    } else {
        const EnemyStatistics& worth = AIEnemyConfigData::GetStatistics(fallen.enemyType);
        const Vector2i here = fallen.way.Tile();
        room.DropGems(GemsOf(*striker, fallen.enemyType, here),
                      room.world.IsValidItemDropPoint(here) ? here : striker->MapPoint());
        GiveExperience(*striker, Prizes::WithClanBonus(striker->account->record, worth.xpGain));
    }
    PlayerData& winner = striker->account->record;
    winner.AddStatistics(StatisticsKey::AIEnemiesKilled, 1);
    striker->account->isChanged = true;
    striker->Send(Message("SM")
                      .Add("SMt", StatisticsKey::AIEnemiesKilled)
                      .Add("SMv", winner.GetStatistic(StatisticsKey::AIEnemiesKilled)));
    CountDeed(*striker, {.kind = ExtraArgsType::AIEnemyKill, .name = std::string(NameOf(fallen.enemyType))});
    Happenings::Tell(&Happenings::killed, *striker, fallen.enemyType, fallen.id);
}

namespace {
void StepEnemies(Room& room, double) {
    if (auto* enemies = room.Find<Enemies>()) enemies->Step(DateTime::UtcNow());
}
const RoomClock clock{StepEnemies};

// The next player will find new ones. In a run it may be the same player who comes back.
void EndWithLast(Session& session) {
    auto* enemies = session.room->Find<Enemies>();
    if (enemies && !session.room->IsRun() && session.room->players.size() <= 1) enemies->Clear();
}

struct LastBurst {  // the enemies that a dying player's explosion has hit: once each
    std::set<int> struck;
};
void ForgetBurst(Session& session) { session.Of<LastBurst>().struck.clear(); }
const Happenings happenings{.left = EndWithLast, .fell = ForgetBurst};

void AnswerEnemies(Session& session, const BSONObject&) {
    if (!session.room) return;
    session.room->Of<Enemies>().TellAll(session);
    session.Send(Message("rAI"));
}

// --- Blows

constexpr int touch = 3;  // tiles that the network may put between players and what touches them

Enemies* EnemiesAround(const Session& session) {
    return session.room && session.isInside ? session.room->Find<Enemies>() : nullptr;
}
Enemy* EnemyIn(const Session& session, const BSONObject& request) {
    Enemies* enemies = EnemiesAround(session);
    return enemies ? enemies->Find(request[NetStrings::AIEnemyID].int32Value()) : nullptr;
}

void Strike(Session& session, Enemy& enemy, const Blow& blow, BSONObject news) {
    Enemies& enemies = session.room->Of<Enemies>();
    const Vector2i here = enemy.body.way.Tile();
    const int left = std::max(0, enemy.body.health - blow.damage);
    news.Set(NetStrings::HealthBarValue, left);
    session.room->SendToAll(news, &session);  // the striker has already seen it
    session.room->SendToAll(Message("AIHD")
                                .Add(here)
                                .Add(NetStrings::AIEnemyID, enemy.body.id)
                                .Add(NetStrings::BattleDamage, blow.damage)
                                .Add(NetStrings::HealthBarValue, left)
                                .AddIf(blow.isCritical, NetStrings::IsCrit, true));
    enemies.Strike(enemy, &session, blow.damage);
}

// The striker saw it where it was a moment ago, and some enemies are larger than a tile.
bool CanBeStruck(const Session& session, const Enemy* enemy, int range) {
    if (!enemy || !enemy->body.isAlive || enemy->body.IsImmortal()) return false;
    constexpr float moment = 0.2f;  // seconds
    const Way& way = enemy->body.way;
    return session.Reaches(way.Tile(), range + 1 + int(way.velocity.Length() * moment));
}

void AnswerBlow(Session& session, const BSONObject& request) {
    Enemy* enemy = EnemyIn(session, request);
    const PlayerData& striker = session.account->record;
    const BlockType weapon = striker.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem];
    if (session.isBeaten || IsBroken(striker, weapon) ||
        !CanBeStruck(session, enemy, ConfigData::GetBlockOwnRange(weapon)))
        return;
    if (!session.Of<Arm>().pace.Use()) return;
    const Blow blow = StrikeOf(striker, AIEnemyConfigData::GetStatistics(enemy->body.enemyType).resistances);
    Strike(session, *enemy, blow, session.Signed(request));
}

void AnswerBurst(Session& session, const BSONObject& request) {
    Enemy* enemy = EnemyIn(session, request);
    constexpr int range = 3;
    if (!ConfigData::HasPerk(&session.account->record, PerksType::ExplodingGuts)) return;
    if (!CanBeStruck(session, enemy, range) || !session.Of<LastBurst>().struck.insert(enemy->body.id).second) return;
    Strike(session, *enemy, {PerkData::explodingGuts_Damage}, session.Signed(request));
}

// --- Touches. By the time one is reported, a charging enemy may be far away: so its distance doesn't matter

void AnswerTouch(Session& session, const BSONObject& request) {
    Enemies* enemies = EnemiesAround(session);
    const int id = request[NetStrings::AIEnemyID].int32Value();
    const AIBase* toucher = enemies ? enemies->FindToucher(id) : nullptr;
    if (!toucher || session.isBeaten) return;
    Hurt(session, toucher->DamagePlayerBasedOnArmor(session.account->record));
    const bool isSpent = toucher->Kind().IsShot() && toucher->GetCurrentAIBehaviorType() != AIBehaviorType::Idle &&
                         toucher->enemyType != AIEnemyType::RockyHorrorRocks &&
                         session.Reaches(toucher->way.Tile(), touch);
    if (isSpent) enemies->Remove(id);
}

const RequestTable ENTRY{{"rAI", AnswerEnemies}, {"HAI", AnswerBlow}, {"HAIEdB", AnswerBurst}, {"TDmgAI", AnswerTouch}};
}  // namespace
