// What pets do by themselves. The server chooses the numbers; clients only see the results.
#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Session.h"
#include "localserver/answers/Pets.h"
#include "model/config/rules/Locks.h"
#include "model/data/PetConfigData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/pets/PetNeeds.h"

using enum AIPetBehaviorType;

namespace {
constexpr double secondsBetweenLooks = 0.25, secondsBetweenSyncs = 5;
constexpr float sightTiles = 5, farFromHome = 8;
constexpr int seeds = 1 << 20;  // what packets carry exactly

float Seed() { return float(Random::Range(0, seeds)); }
// Most of them like to change how they rest.
float Repose(AIPetType kind) {
    const int rest = Random::Range(0, 4);
    return float(kind == AIPetType::Slime ? (rest == 0 ? 2 : 0) : rest > 2 ? 0 : rest);
}
constexpr float asItWalks = float(int(AIPetAnimationNames::Walk_Neutral));

Message PacketMessage(const CreaturePacket& packet) {
    return Message("AIp").Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet));
}
CreaturePacket Attending(const Pets::Life& life) {
    CreaturePacket packet;
    packet.time = BrindleTime::Get().ticks;
    packet.id = life.id;
    packet.command = CreatureCommand::UpdateTarget;
    packet.target = life.conduct.target;
    return packet;
}
}  // namespace

Pets::Life* Pets::Find(int id) {
    const auto found = lives.find(id);
    if (found == lives.end()) return nullptr;
    const IPet* pet = As<IPet>(room.world.GetWorldItemData(found->second.home));
    return pet && pet->itemId == id ? &found->second : nullptr;
}
IPet& Pets::RecordOf(const Life& life) const { return *As<IPet>(room.world.GetWorldItemData(life.home)); }

const Session* Pets::FindPlayer(const std::string& playerId) const {
    const auto found = std::ranges::find_if(
        room.players, [&](const Session* each) { return each->isInside && each->account->id == playerId; });
    return found == room.players.end() ? nullptr : *found;
}
const Session* Pets::NearestStranger(const Life& life) const {
    const std::string& owner = RecordOf(life).ownerPlayerID;
    for (const Session* each : room.players) {
        const Vector2i p = each->MapPoint();
        const bool isNear =
            std::abs(float(p.x) - life.conduct.way.place.x) < sightTiles && std::abs(p.y - life.home.y) < 3;
        if (each->isInside && isNear && each->account->id != owner) return each;
    }
    return nullptr;
}

// --- Telling

void Pets::Tell(const CreaturePacket& packet) const { room.SendToAll(PacketMessage(packet)); }

void Pets::Do(Life& life, AIPetBehaviorType behavior, std::vector<float> parameters, double seconds) {
    const DateTime now = BrindleTime::Get();
    life.conduct.Begin(behavior, std::move(parameters), now);
    life.untilDecision = seconds;
    life.untilSync = secondsBetweenSyncs;
    Tell(life.conduct.Changing(life.id, now));
    room.isChanged = true;
}

void Pets::Command(Life& life, std::vector<float> parameters) {
    const DateTime now = BrindleTime::Get();
    life.conduct.Change(std::move(parameters), now);
    CreaturePacket packet = life.conduct.Changing(life.id, now);
    packet.command = CreatureCommand::UpdateParameters;
    Tell(packet);
}

void Pets::Attend(Life& life, const std::string& playerId) {
    life.conduct.target = playerId;
    Tell(Attending(life));
}

// The first packet says how the pet rests, as the one about its present behaviour may not.
void Pets::ShowTo(Session& newcomer) const {
    const DateTime now = BrindleTime::Get();
    newcomer.Send(Message("WAIpu").Add("WAI", room.world.aiPetState));
    for (const auto& [id, life] : lives) {
        const PetConduct& conduct = life.conduct;
        CreaturePacket spawn = conduct.Spawning(id, now);
        if (!conduct.IsMoving()) {
            spawn.behavior = std::int16_t(LevelUp);
            spawn.parameters = {0, float(int(conduct.walkPose)), float(conduct.seed), float(int(conduct.rest))};
        }
        newcomer.Send(PacketMessage(spawn));
        if (!conduct.IsMoving()) newcomer.Send(PacketMessage(conduct.Changing(id, now)));
        if (!conduct.target.empty()) newcomer.Send(PacketMessage(Attending(life)));
    }
}

// --- Living

void Pets::Run(double seconds) {
    room.world.aiPetState = AIPetActionState::Active;
    untilLook -= seconds;
    if (untilLook <= 0) {
        untilLook = secondsBetweenLooks;
        FindAll();
    }
    for (auto& [id, life] : lives)
        if (Find(id)) Live(life, seconds);
}

void Pets::FindAll() {
    std::erase_if(lives, [this](const auto& each) { return !Find(each.first); });
    for (const Vector2i p : room.world.GetMapPointsOfBlockTypes(PetConfigData::petBlocks)) {
        IPet* pet = As<IPet>(room.world.GetWorldItemData(p));
        if (!pet || lives.contains(pet->itemId)) continue;
        Life& life = lives[pet->itemId];
        life.id = pet->itemId;
        life.home = p;
        life.conduct.kind = PetNeeds::KindOf(*pet);
        life.conduct.home = float(p.x);
        const Vector2i last = p + Vector2i{pet->offsetLastMapPointXFromHome, 0};
        const Vector2i place = PetConduct::CanStand(room.world, last) ? last : p;
        life.conduct.way.place = {float(place.x), float(place.y)};
        const float offset = float(place.x - p.x);
        const DateTime now = BrindleTime::Get();
        if (pet->IsFrozen() || pet->isAtAdventure)
            life.conduct.Begin(pet->IsFrozen() ? Freeze : Adventure, {2, offset}, now);
        else
            life.conduct.Begin(Sleep, {30, asItWalks}, now);
        life.untilDecision = 2;
        Tell(life.conduct.Spawning(life.id, now));
    }
}

// Ends an adventure or a freeze. From then on the pet's needs count again, even if nobody was there.
void Pets::ComeBack(Life& life, IPet& pet, DateTime when) {
    if (pet.isAtAdventure) {
        pet.isAtAdventure = false;
        pet.adventureCooldownStartDateTimeTicks = when.ticks;
        pet.totalAdventureDateTimeTicks += when.ticks - pet.adventureStartDateTimeTicks;
    } else {
        pet.freezeStartDateTimeTicks = pet.freezeEndDateTimeTicks = 0;
    }
    pet.lastStatsUpdatedDateTimeTicks = when.ticks;
    PetNeeds::Live(pet, BrindleTime::Get());
    room.isChanged = true;
    room.Tell(Message("PDeU").Add(life.home).Add(pet));
    Rest(life);
}

void Pets::Live(Life& life, double seconds) {
    constexpr double sickBelow = PetConfigData::statsAbove25;
    IPet& pet = RecordOf(life);
    PetConduct& conduct = life.conduct;
    const DateTime now = BrindleTime::Get();
    if (pet.IsFrozen() && now.ticks >= pet.freezeEndDateTimeTicks)
        return ComeBack(life, pet, DateTime::FromTicks(pet.freezeEndDateTimeTicks));
    if (!pet.IsFrozen() && pet.isAtAdventure && now.ticks >= pet.GetAdventureEndDateTimeTicks())
        return ComeBack(life, pet, DateTime::FromTicks(pet.GetAdventureEndDateTimeTicks()));
    const std::int64_t before = pet.lastStatsUpdatedDateTimeTicks;
    PetNeeds::Live(pet, now);
    if (before != pet.lastStatsUpdatedDateTimeTicks) room.isChanged = true;
    if (pet.health < sickBelow && !pet.IsSick() && !pet.IsFrozen() && !pet.isAtAdventure) {
        pet.sicknessStartDateTimeTicks = now.ticks;
        room.isChanged = true;
        room.Tell(Message("PDeU").Add(life.home).Add(pet));
    }

    conduct.Step(room.world, seconds, now);
    life.sinceGreeting += seconds;
    life.friendFor -= seconds;
    life.untilSync -= seconds;
    if (conduct.IsMoving() && life.untilSync <= 0) {
        life.untilSync = secondsBetweenSyncs;
        Tell(conduct.Syncing(life.id, now));
    }
    if (pet.IsFrozen() || pet.isAtAdventure) return;
    const auto offset = std::int32_t(std::lround(conduct.way.place.x)) - life.home.x;
    if (!conduct.IsMoving() && std::exchange(pet.offsetLastMapPointXFromHome, offset) != offset) room.isChanged = true;

    const bool isTrained = conduct.behavior == Train && FindPlayer(conduct.target);
    const bool hasNoGround =
        !conduct.IsMoving() && !PetConduct::CanStand(room.world, conduct.way.Tile()) && conduct.way.Tile() != life.home;
    life.untilDecision -= seconds;
    if (hasNoGround) return Rest(life);
    if (!isTrained && !conduct.IsMoving() && life.untilDecision <= 0) Decide(life);
}

void Pets::Rest(Life& life) {
    PetConduct& conduct = life.conduct;
    if (!PetConduct::CanStand(room.world, conduct.way.Tile()))
        conduct.way.place = {float(life.home.x), float(life.home.y)};
    const float seconds = Random::Range(6.f, 14.f);
    Do(life, Idle, {seconds, asItWalks, conduct.way.place.x}, double(seconds));
}

void Pets::Decide(Life& life) {
    const IPet& pet = RecordOf(life);
    PetConduct& conduct = life.conduct;
    const float x = conduct.way.place.x;
    const auto isNear = [&](const Session* player, float tiles) {
        return player && std::abs(float(player->MapPoint().x) - x) < tiles &&
               std::abs(player->MapPoint().y - life.home.y) < 3;
    };
    if (!PetConduct::CanStand(room.world, conduct.way.Tile())) return Rest(life);

    const Session* owner = FindPlayer(pet.ownerPlayerID);
    constexpr double betweenGreetings = 90;
    if (isNear(owner, sightTiles) && life.sinceGreeting > betweenGreetings) {
        life.sinceGreeting = 0;
        Attend(life, pet.ownerPlayerID);
        return Do(life, Greet, {4, asItWalks}, 4);
    }
    const Session* stranger = pet.obedience < PetConfigData::statsAbove25 ? NearestStranger(life) : nullptr;
    if (stranger && Random::Value() < 0.5f) {
        Attend(life, stranger->account->id);
        const float stands = conduct.kind == AIPetType::Slime || Random::Value() < 0.7f ? 1.f : 0.f;
        return Do(life, Aggressive,
                  {2.5f, float(stranger->MapPoint().x) + (x < float(stranger->MapPoint().x) ? -1 : 1), stands}, 6);
    }
    const Session* companion = life.friendFor > 0 ? FindPlayer(life.friendId) : nullptr;
    if (isNear(companion, 3 * sightTiles) && !isNear(companion, 1.5f)) {
        const float at = float(companion->MapPoint().x);
        Attend(life, life.friendId);
        return Do(life, Follow, {2.2f, at + (x < at ? -1.f : 1.f), asItWalks, Seed()}, 3);
    }

    const float chance = Random::Value();
    if (conduct.behavior != Sleep && chance < 0.12f) {
        const float seconds = Random::Range(15.f, 35.f);
        return Do(life, Sleep, {seconds, asItWalks}, double(seconds));
    }
    if (chance < 0.3f) return Rest(life);
    const bool isFar = std::abs(x - conduct.home) > farFromHome;
    const bool goesLeft = isFar ? x > conduct.home : Random::Value() < 0.5f;
    const float speed = Random::Range(0.8f, 1.6f), distance = float(Random::Range(2, 9));
    Do(life, Walk, {goesLeft ? -speed : speed, distance, Seed(), Repose(conduct.kind)}, Random::Range(6, 15));
}

namespace {
// A pet that has moved starts at its basket: its last distance from the old one may lead into a wall here.
void MoveIn(Session& session, Vector2i p, BlockType type) {
    World& world = session.room->world;
    if (IPet* pet = As<IPet>(world.GetWorldItemData(p))) pet->offsetLastMapPointXFromHome = 0;
    if (!ConfigData::IsBlockLockWorld(type)) return;
    // If a world's lock has decayed, its pets go to the next owner, as only a pet's owner can take it up.
    for (const Vector2i home : world.GetMapPointsOfBlockTypes(PetConfigData::petBlocks))
        if (IPet* pet = As<IPet>(world.GetWorldItemData(home)); pet && pet->ownerPlayerID != session.account->id) {
            pet->ownerPlayerID = session.account->id;
            session.room->Tell(Message("PDeU").Add(home).Add(*pet));
        }
}
const Happenings ENTRY{.placed = MoveIn};
const RoomClock ENTRY{[](Room& room, double seconds) { room.Of<Pets>().Run(seconds); }};
}  // namespace
