#include "features/enemies/EnemyActor.h"

#include <numbers>

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Turn.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/enemies/Bursts.h"
#include "features/enemies/EnemyManners.h"
#include "model/config/Layers.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/AvatarRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"

using enum AIEnemyAnimationAnimationNames;

namespace {
constexpr float touchPause = 1;                 // seconds between two touches that hurt
constexpr double respite = 1;                   // seconds without harm after a touch, to strike back or escape a swarm
constexpr float longestStride = 0.64f * 0.64f;  // squared; a longer one is a jump to the server's position
constexpr float flash = 0.0625f;                // seconds: on, off, and on again
constexpr float bobSpeed = 0.4f;                // cycles a second
constexpr double volley = 0.1;                  // seconds in which one enemy's shots are heard only once
constexpr float turn = 2 * std::numbers::pi_v<float>;

double lastTouch = -respite;  // of those that hurt the local avatar
bool HasRespite() { return Clock::time >= lastTouch && Clock::time < lastTouch + respite; }

std::optional<Vector2> FeetOf(const std::string& player) {
    if (player.empty()) return std::nullopt;
    const Player* avatar = LocalAvatar();
    if (!StaticPlayer::playerData || StaticPlayer::playerData->playerId != player) {
        const NetworkPlayer* other = NetworkPlayers::Find(player);
        avatar = other ? other->playerScript.Get() : nullptr;
    }
    if (!avatar) return std::nullopt;
    const Vector2 place = avatar->node->Position().XY();
    return PositionConversions::ConvertPlayersWorldPointToAccurateMapPointFromFeetForAI(place.x, place.y);
}
}  // namespace

AIEnemySceneActorBase* AIEnemySceneActorBase::Find(int id) {
    const auto found = all.find(id);
    return found == all.end() ? nullptr : found->second.Get();
}

void AIEnemySceneActorBase::Spawn(const CreaturePacket& packet) {
    std::erase_if(all, [](const auto& each) { return !each.second; });
    if (!SessionState::world) return;
    if (const AIEnemySceneActorBase* known = Find(packet.id))
        return LogError("Failed to spawn {}: AIEnemyID {} already exists for a {}", NameOf(AIEnemyType(packet.type)),
                        packet.id, NameOf(known->model.enemyType));
    AIEnemySceneActorBase* shooter = Find(packet.parent);
    const auto enemy = AIBase::Spawn(
        packet, {*SessionState::world, BrindleTime::Get(), std::nullopt, shooter ? &shooter->model : nullptr});
    if (!enemy) return;

    Node* node = Node::Create("AIEnemy");
    node->SetLayer(Layers::AIEnemy);
    auto* actor = node->AddComponent<AIEnemySceneActorBase>();
    all[packet.id] = actor;
    actor->model = *enemy;
    actor->manners = &EnemyManners::Of(enemy->enemyType);
    actor->body = node->AddComponent<Body>();
    actor->body->isTrigger = true;
    actor->body->size = actor->manners->tiles * (tileSize * actor->manners->width);
    GenericStorage::MakeOnce();
    actor->motion.looks = &ControllerHelper::genericStorage->GetAIEnemy(enemy->enemyType);
    actor->motion.Play(Idle);
    actor->looksLeft = enemy->direction == AIEnemyDirection::Left || enemy->way.velocity.x < 0;
    actor->bob = Random::Value();  // so that a swarm doesn't sway in step
    actor->Place();
    if (enemy->Kind().IsShot()) actor->Hide();
    if (shooter && actor->manners->turnsShooter) shooter->Face(enemy->way.velocity.x >= 0);
    actor->ShowChange(AIBehaviorType::None);
}

EnemySurroundings AIEnemySceneActorBase::Surroundings() const {
    const AIEnemySceneActorBase* shooter = Shooter();
    return {*SessionState::world, BrindleTime::Get(), FeetOf(model.targetPlayerID),
            shooter && !shooter->isDying ? &shooter->model : nullptr};
}

// --- What happens to it

void AIEnemySceneActorBase::Hear(const CreaturePacket& packet) {
    if (isDying || !SessionState::world) return;
    const AIBehaviorType before = model.GetCurrentAIBehaviorType();
    const bool wasStruckDown = model.health <= 0;  // otherwise it only leaves, as its spawner may have been changed
    model.Hear(packet, Surroundings());
    if (!model.isAlive) {
        if (packet.command == CreatureCommand::Death && wasStruckDown) BurstOf(*this);
        return Die();
    }
    const bool beginsAnew = packet.command == CreatureCommand::UpdateBehavior ||
                            packet.command == CreatureCommand::UpdateBehaviorAndParameters;
    if (beginsAnew || model.GetCurrentAIBehaviorType() != before) ShowChange(before);
    Place();
}

void AIEnemySceneActorBase::ShowChange(AIBehaviorType before) {
    hasCuedShooter = false;
    if (manners->changed) manners->changed(*this, before);
}

void AIEnemySceneActorBase::Kill() {
    model.isAlive = false;
    Die();
}

void AIEnemySceneActorBase::Die() {
    if (std::exchange(isDying, true)) return;
    body->SetEnabled(false);
    if (manners->died) manners->died(*this);
    if (isHidden || !motion.looks->DoesHaveAnimation(Dying)) return Remove();
    motion.Play(Dying);
}

void AIEnemySceneActorBase::Remove() {
    all.erase(model.id);
    Destroy(node);
}

// --- Every frame

void AIEnemySceneActorBase::Update() {
    // A player who returns to a world is told of its enemies again.
    if (SessionState::connectionStatus != PlayerConnectionStatus::InRoom || !SessionState::world) return Remove();
    sinceHit += Clock::deltaTime;
    const bool wasBlinking = motion.IsBlinking();
    motion.Step(Clock::deltaTime);
    if (motion.IsBlinking() != wasBlinking) Blink();
    if (const int sound = motion.TakeSound(); sound && !isHidden) PlaySound(SoundType(sound));
    if (isDying) {
        if (!motion.IsPlaying()) Remove();
        return;
    }
    if (isPosed) return;
    const AIBehaviorType before = model.GetCurrentAIBehaviorType();
    const Vector2 from = model.way.place;
    cameFrom = Middle();
    model.StepAfterServer(Clock::deltaTime, Surroundings());
    if (!model.isAlive) return Die();
    if (model.GetCurrentAIBehaviorType() != before) ShowChange(before);
    Place();
    Move(from);
    if (model.Kind().IsShot()) WaitToFly();
    if (manners->step) manners->step(*this);
    if (!isDying) TouchAvatar();
}

void AIEnemySceneActorBase::Place() { node->SetPosition(Middle()); }

void AIEnemySceneActorBase::Move(Vector2 before) {
    if (Clock::deltaTime <= 0) return;
    const Vector2 way = model.way.place - before;
    if (manners->turning == EnemyManners::ByMove && way.x != 0) looksLeft = way.x < 0;
    if (manners->turning == EnemyManners::ToAvatar) FaceAvatar();
    if (manners->gait != None && IsResting()) Play(way == Vector2{} ? Idle : manners->gait);
    bob = std::fmod(bob + Clock::deltaTime * bobSpeed, 1.0f);
}

// A shot is hidden until it flies. Its shooter begins to cast or aim a little earlier.
void AIEnemySceneActorBase::WaitToFly() {
    const double left = model.GetWaitTimeLeftInSeconds(BrindleTime::Get());
    AIEnemySceneActorBase* shooter = Shooter();
    if (isHidden && shooter && !hasCuedShooter && left <= double(manners->lead)) {
        hasCuedShooter = true;
        const bool isLow = node->Position().y < shooter->node->Position().y;
        shooter->Play(isLow && manners->lowShooterPlays != None ? manners->lowShooterPlays : manners->shooterPlays);
    }
    if (!isHidden || left > 0) return;
    Reveal();
    static std::map<AIEnemyType, double> lastHeard;
    double& last = lastHeard.try_emplace(model.enemyType, -1).first->second;
    if (!manners->stays && Clock::time - std::exchange(last, Clock::time) > volley) PlaySound(SoundType::AIEnemyShoot);
}

// --- What it shows

// Only idle enemies blink, if they have a picture with closed eyes: "enemies/Bat.Shut@1" belongs to "enemies/Bat@1".
void AIEnemySceneActorBase::Blink() {
    shut = nullptr;
    const Sprite* open = motion.IsBlinking() && motion.Current() == Idle ? motion.Picture() : nullptr;
    if (!open) return;
    std::string name = open->name;
    shut = Sprites::FindOptional(name.insert(std::min(name.find('@'), name.size()), ".Shut"));
}

void AIEnemySceneActorBase::Play(Animation animation) {
    if (animation == None || motion.Current() == animation || motion.MustEnd()) return;
    motion.Play(animation);
}
void AIEnemySceneActorBase::Pose(Animation animation) {
    isPosed = true;
    isHidden = looksLeft = false;
    motion.Play(animation);
}
bool AIEnemySceneActorBase::IsResting() const {
    const Animation now = motion.Current();
    return now == Idle || now == Walk || now == Fly;
}

void AIEnemySceneActorBase::Hide() {
    isHidden = true;
    body->SetEnabled(false);
}
void AIEnemySceneActorBase::Reveal() {
    isHidden = false;
    body->SetEnabled(true);
}

void AIEnemySceneActorBase::FaceAvatar() {
    if (const Player* avatar = LocalAvatar()) FaceTo(avatar->node->Position().XY());
}

void AIEnemySceneActorBase::PlaySound(SoundType sound) const {
    AudioManager::Play(sound, model.enemyType, DistanceToAvatar(Middle()));
}

Vector2 AIEnemySceneActorBase::Middle() const {
    return (model.way.place + manners->from + (manners->tiles - Vector2{1, 1}) / 2) * tileSize;
}

bool AIEnemySceneActorBase::Covers(Vector2i tile, int apart) const {
    const Vector2i its = model.way.Tile();
    const float x = float(tile.x - its.x) - manners->from.x, y = float(tile.y - its.y) - manners->from.y;
    return x >= float(-apart) && y >= float(-apart) && x < manners->tiles.x + float(apart) &&
           y < manners->tiles.y + float(apart);
}

void AIEnemySceneActorBase::Draw(DrawList& list, const Camera&) {
    const Sprite* picture = isHidden ? nullptr : shut && motion.Current() == Idle ? shut : motion.Picture();
    if (!picture) return;
    const Vector2 size = picture->SizeInUnits(), pivot = motion.Pivot();
    const Vector2 toward = Toward(turned), along = toward * (looksLeft ? -1.0f : 1.0f), up{-toward.y, toward.x};
    const bool isLit = sinceHit < 3 * flash && int(sinceHit / flash) % 2 == 0;
    const float rises = manners->bobs.x == 0 ? 1 : 2;  // times per cycle; together with x it draws a horizontal eight
    const Vector2 bobbing{std::sin(bob * turn), std::sin(rises * bob * turn)};
    const Vector2 middle = node->Position().XY() + manners->bobs * bobbing / picture->pixelsPerUnit;
    list.Add({.corner = middle - along * pivot.x - up * pivot.y,
              .right = along * size.x,
              .up = up * size.y,
              .part = picture->place,
              .page = picture->page,
              .shift = {.lightness = isLit ? 0.45f : 0.0f},
              .clip = doorway ? list.AddClip(*doorway) : 0},
             {int(layer), model.Kind().IsShot(), 0});
}

// --- Blows and touches

bool AIEnemySceneActorBase::CanBeHit() const { return model.isAlive && !isDying && !isHidden && !model.IsImmortal(); }

void AIEnemySceneActorBase::DoTakeHitEffect(BlockType weapon) {
    sinceHit = 0;
    ShowBlow(Middle(), weapon);
    const float distance = DistanceToAvatar(Middle());
    AudioManager::Play(SoundType::BlockTakeHitExtraAudio, weapon, distance);
    AudioManager::Play(SoundType::GotHitFromOtherPlayer, distance);
}

void AIEnemySceneActorBase::SetTouchable(bool isTouchable) { body->SetEnabled(isTouchable); }

void AIEnemySceneActorBase::TouchAvatar() {
    untilNextTouch -= Clock::deltaTime;
    Player* avatar = LocalAvatar();
    const AIDamageModelType harm = model.GetCurrentAIDamageModelType();
    if (untilNextTouch > 0 || HasRespite() || !body->IsActiveAndEnabled() || !avatar ||
        harm < AIDamageModelType::TouchStun || harm > AIDamageModelType::TouchKnockbackStrong ||
        !avatar->CanGiveAIEnemyDamage())
        return;
    const auto* its = avatar->node->GetComponent<Body>();
    if (!its) return;
    // An enemy that charges may move a whole tile in a frame, so the nearest point on its way counts.
    const Vector2 goal = avatar->GetPlayerCenterPoint(), way = Middle() - cameFrom;
    const float length = way.SquaredLength(), part = length > 0 ? Dot(goal - cameFrom, way) / length : 1;
    const Vector2 nearest = length < longestStride ? Lerp(cameFrom, Middle(), part) : Middle();
    const Vector2 apart = nearest - goal, reach = (its->Bounds().Size() + body->size) / 2;
    if (apart.SquaredLength() >= manners->reach || std::abs(apart.x) >= reach.x || std::abs(apart.y) >= reach.y) return;
    Strike();
    if (model.Kind().IsShot() && !manners->stays) Kill();
}

void AIEnemySceneActorBase::Strike() {
    Player* avatar = LocalAvatar();
    untilNextTouch = touchPause;
    const AIDamageModelType harm = model.GetCurrentAIDamageModelType();
    const bool isBurst = harm == AIDamageModelType::AfterDeath;
    if (!avatar || !avatar->CanGiveAIEnemyDamage() || (HasRespite() && !isBurst)) return;
    lastTouch = Clock::time;
    avatar->HitPlayerFromAIEnemy(model, isBurst ? AIDamageModelType::TouchKnockbackStrong : harm);
    OutgoingMessages::SendPlayPlayerAudioMessage(int(SoundType::GotHitFromAIEnemy), BlockType(model.enemyType));
    AudioManager::Play(SoundType::GotHitFromAIEnemy, model.enemyType);
}

// The avatar has run into it. That ends a shot even if the avatar can't be hurt now.
void AIEnemySceneActorBase::OnTouched(Player&) {
    if (isDying || !body->IsActiveAndEnabled()) return;
    const AIDamageModelType harm = model.GetCurrentAIDamageModelType();
    if (untilNextTouch <= 0 && harm != AIDamageModelType::None && harm != AIDamageModelType::AfterDeath) Strike();
    if (model.Kind().IsShot() && !manners->stays) Kill();
}
