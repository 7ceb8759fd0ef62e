#include "features/pets/WorldPet.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/NotificationController.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/draw/SpriteRenderer.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetPoses.h"
#include "features/pets/PetSign.h"
#include "model/config/Geometry.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/pets/PetNeeds.h"

using enum AIPetBehaviorType;

namespace {
constexpr double oldestPacket = 10;  // seconds: an older time stamp is a mistake
constexpr Vector2 ground{0, -ConfigData::tileSizeY / 2};

std::vector<Ref<WorldPet>>& Pets() {
    static std::vector<Ref<WorldPet>> pets;
    std::erase_if(pets, [](const Ref<WorldPet>& each) { return !each; });
    return pets;
}

double AgeOf(const CreaturePacket& packet, DateTime now) {
    return std::clamp((now - DateTime::FromTicks(packet.time)).TotalSeconds(), 0.001, oldestPacket);
}

// The position of the player that it looks at; nothing if that player has left.
std::optional<float> PlaceOf(const std::string& playerId) {
    const PlayerData* own = StaticPlayer::playerData;
    const Player* avatar = LocalAvatar();
    if (own && avatar && playerId == own->playerId) return avatar->node->Position().x;
    const Node* other = NetworkPlayers::GetOtherPlayerSceneObject(playerId);
    return other ? std::optional(other->Position().x) : std::nullopt;
}
}  // namespace

WorldPet* WorldPet::Find(int id) {
    for (const Ref<WorldPet>& each : Pets())
        if (each->id == id) return each.Get();
    return nullptr;
}
std::vector<WorldPet*> WorldPet::All() {
    std::vector<WorldPet*> all;
    for (const Ref<WorldPet>& each : Pets()) all.push_back(each.Get());
    return all;
}

IPet* WorldPet::Record() const {
    const World* world = SessionState::world;
    IPet* pet = world && world->IsMapPointInWorld(home) ? As<IPet>(world->GetWorldItemData(home)) : nullptr;
    return pet && pet->itemId == id ? pet : nullptr;
}
Vector2 WorldPet::Center() const { return node->Position().XY() + Vector2{0, PetLooks::Height(figure->coat) / 2}; }
bool WorldPet::MayBeOpened() const {
    const IPet* pet = Record();
    return pet && (conduct.MayBeDisturbed() || pet->IsFrozen() || pet->isAtAdventure || PetNeeds::CanLevelUp(*pet) ||
                   PetNeeds::CanClaimPrize(*pet));
}

// --- What the server says

void WorldPet::Take(const CreaturePacket& packet) {
    const World& world = *SessionState::world;
    WorldPet* pet = Find(packet.id);
    const bool isSpawn =
        packet.command == CreatureCommand::Spawn || packet.command == CreatureCommand::SpawnWithParameters;
    if (isSpawn) {
        if (pet) DestroyNow(pet->node);
        return Appear(packet);
    }
    if (!pet) return;
    if (packet.command == CreatureCommand::Death) return Destroy(pet->node);
    if (packet.command == CreatureCommand::Sync) return pet->Correct(packet);
    const DateTime now = BrindleTime::Get();
    pet->conduct.Take(packet, now);
    if (packet.command != CreatureCommand::UpdateTarget) pet->conduct.Step(world, AgeOf(packet, now), now);
    pet->now = now.ticks;
}

void WorldPet::Appear(const CreaturePacket& packet) {
    const World& world = *SessionState::world;
    const auto home = world.GetWorldItemDataMapPoint(packet.id);
    const IPet* record = home ? As<IPet>(world.GetWorldItemData(*home)) : nullptr;
    if (!record) return LogError("AIPetData null: AIPetID {}", packet.id);
    Node* node = Node::Create("Pet " + record->name);
    auto* pet = node->AddComponent<WorldPet>();
    pet->id = packet.id;
    pet->home = *home;
    pet->figure = node->AddComponent<PetFigure>();
    pet->figure->sortingLayer = int(BlockSortingLayerType::AIPet);
    pet->figure->sortingOrder = int(Pets().size());
    pet->sign = node->AddComponent<PetSign>();
    const DateTime now = BrindleTime::Get();
    pet->conduct.home = float(home->x);
    pet->conduct.Take(packet, now);
    if (packet.command == CreatureCommand::Spawn)  // such a packet doesn't say what the pet does
        pet->conduct.Begin(record->IsFrozen() ? Freeze : record->isAtAdventure ? Adventure : Sleep, {}, now);
    pet->conduct.kind = PetNeeds::KindOf(*record);
    pet->conduct.Step(world, AgeOf(packet, now), now);
    pet->now = now.ticks;
    Pets().push_back(pet);
}

void WorldPet::Correct(const CreaturePacket& packet) {
    constexpr float farOff = 0.3f;  // tiles
    const DateTime time = BrindleTime::Get();
    PetConduct servers = conduct;
    servers.way.place = {packet.place.x, std::nearbyint(packet.place.y)};
    if (packet.parameters.size() >= 2) servers.way.velocity = {packet.velocity.x, 0};
    if (packet.parameters.size() >= 3) servers.way.walked = packet.walked;
    servers.Step(*SessionState::world, AgeOf(packet, time), time);
    const bool stand = !servers.IsMoving() && !conduct.IsMoving();
    const float apart = std::abs(servers.way.place.x - conduct.way.place.x);
    if (stand ? apart > farOff : drift.Correct(conduct.way, servers.way)) conduct = servers;
}

// --- Its life

void WorldPet::Update() {
    IPet* pet = Record();
    if (!pet) return Destroy(node);
    const DateTime time = BrindleTime::Get();
    const float passed = float(std::clamp((time - DateTime::FromTicks(now)).TotalSeconds(), 0.0, oldestPacket));
    now = time.ticks;
    PetNeeds::Live(*pet, time);
    conduct.Step(*SessionState::world, double(passed * drift.Pace(passed)), time);
    Live(*pet);
}

void WorldPet::Live(const IPet& pet) {
    node->SetPosition(conduct.way.place * ConfigData::tileSizeX + ground);
    figure->Wear(pet);
    if (shownSince != conduct.since || shownBehavior != conduct.behavior) {
        const AIPetBehaviorType before = std::exchange(shownBehavior, conduct.behavior);
        shownSince = conduct.since;
        figure->Play(PetPoses::Of(pet, conduct));
        heardUntil = 0;
        ShowChange(before);
    }
    figure->seconds = float((DateTime::FromTicks(now) - DateTime::FromTicks(conduct.since)).TotalSeconds());
    Sound(pet, std::max(std::exchange(heardUntil, figure->seconds), figure->seconds - 0.2f));
    Face(pet);
    constexpr float signpost = 0.3f;
    sign->height = (conduct.behavior == Adventure ? signpost : PetLooks::Height(figure->coat)) + 0.03f;
    sign->isQuiet = conduct.behavior != Idle && conduct.behavior != Sleep;
    sign->Show(pet);
    ShowLastingEffects(pet);
}

void WorldPet::Sound(const IPet& pet, float before) const {
    if (conduct.behavior == Adventure) return;
    const auto sound = figure->SoundSince(before);
    if (sound) AudioManager::Play(*sound, pet.blockType, DistanceToAvatar(Center()));
}

void WorldPet::Burst(const char* look) const { ParticleManager::Play(look, Center()); }

void WorldPet::CelebrateLevel() const {
    const IPet* pet = Record();
    if (!pet) return;
    Burst("PetLevelUp");
    AudioManager::Play(SoundType::LevelUpPlayer, DistanceToAvatar(Center()));
    if (NotificationController* notices = ControllerHelper::notificationController)
        notices->MakeTextNotification(Center(),
                                      fmt::format("{}: {}", ToUpper(Text("LEVEL_UP")), PetNeeds::LevelOf(*pet)));
}

// The start or end of a behaviour is shown once; players who arrive later only see lasting effects.
void WorldPet::ShowChange(AIPetBehaviorType before) {
    struct Effect {
        AIPetBehaviorType behavior;
        const char* look;
        std::optional<SoundType> sound;
        bool alsoAtEnd;
    };
    static const Effect effects[] = {
        {Greet, "PetHearts", {}, false},
        {Pet, "PetHearts", {}, false},
        {Clean, "PetBubbles", SoundType::PetClean, false},
        {Freeze, "PetFreeze", SoundType::PetFreeze, true},
        {Adventure, "PetAdventureStartEnd", SoundType::PetAdventureStartEnd, true},
    };
    if (before == None) return;
    for (const Effect& each : effects) {
        const bool begins = conduct.behavior == each.behavior && before != each.behavior;
        const bool ends = each.alsoAtEnd && before == each.behavior && conduct.behavior != each.behavior;
        if (!begins && !ends) continue;
        Burst(each.look);
        if (each.sound) AudioManager::Play(*each.sound, DistanceToAvatar(Center()));
    }
    if (conduct.behavior == Heal && before != Heal && conduct.wasSick) Burst("PetHearts");
    if (conduct.behavior == Train && conduct.command != AIPetTrainingType::None && conduct.verdict < 0)
        Burst("PetQuestionMark");
}

void WorldPet::Face(const IPet& pet) {
    const bool attends = conduct.behavior == Train || conduct.behavior == Follow || conduct.behavior == Aggressive;
    figure->looksLeft = conduct.direction == AIPetDirection::Left;
    if (conduct.IsMoving()) return;
    const auto at = attends                     ? PlaceOf(conduct.target)
                    : conduct.behavior == Greet ? PlaceOf(pet.ownerPlayerID)
                                                : std::nullopt;
    if (at) figure->looksLeft = *at < node->Position().x;
}

void WorldPet::ShowLastingEffects(const IPet& pet) {
    const auto last = [&](Ref<ParticleSystem>& effect, const char* look, float height, bool isOn) {
        if (isOn && !effect) {
            Node* place = Node::Create(look, node);
            place->SetLocalPosition({0, height});
            effect = place->AddComponent<ParticleSystem>();
            effect->look = ParticleLooks::Find(look);
            effect->sortingLayer = int(BlockSortingLayerType::PlayerEffects);
        }
        if (effect && effect->IsPlaying() != isOn) isOn ? effect->Play() : effect->Stop();
    };
    constexpr float middleOfSign = 0.18f;
    const float back = PetLooks::Height(figure->coat) * 0.7f;
    const bool isHere = !pet.IsFrozen() && !pet.isAtAdventure, isAway = conduct.behavior == Adventure;
    last(dozing, "PetSleep", back, isHere && conduct.behavior == Sleep);
    last(flies, "PetDirty", back, isHere && pet.hygiene < PetConfigData::statsAbove25);
    last(wanderlust, "PetAdventure", middleOfSign, isAway);

    figure->visible = !isAway;
    const auto mark = [&](Ref<Node>& marker, const char* picture, Vector2 place, bool isOn) {
        if (isOn && !marker) {
            marker = Node::Create(picture, node);
            marker->SetLocalPosition(place);
            auto* renderer = marker->AddComponent<SpriteRenderer>();
            renderer->sprite = Sprites::Find(picture);
            renderer->sortingLayer = int(BlockSortingLayerType::AIPet);
            renderer->sortingOrder = figure->sortingOrder;
        }
        if (marker) marker->SetActive(isOn);
    };
    mark(awaySign, "pets/Away", {-0.16f, 0}, isAway);

    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = LocalAvatar();
    const bool showsWrench = controller && controller->selectedTool == SelectedTool::ToolWrench && avatar &&
                             !avatar->isDead && MayBeOpened();
    mark(wrench, "marks/wrench-icon", {0.06f, 0.06f}, showsWrench);
    if (showsWrench) wrench->GetComponent<SpriteRenderer>()->color.a = FreeSpaceController::Pulse();
}
