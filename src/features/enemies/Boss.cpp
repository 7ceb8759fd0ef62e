#include "features/enemies/Boss.h"

#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/audio/LoopingSound.h"
#include "client/avatar/LocalAvatar.h"
#include "client/view/ParticleManager.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/sound/Sound.h"
#include "features/enemies/Bursts.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "features/enemies/EnemyManners.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using enum AIEnemyAnimationAnimationNames;
using Does = AIBehaviorType;
using Animation = AIEnemyAnimationAnimationNames;

namespace {
// The animation for a change from one attack to the next; None: the current one goes on. If the boss waits before it
// moves, `atLast` is played `lead` seconds before the end of the wait.
struct Change {
    Does now, before = Does::None;  // None: any
    Animation plays = None;
    float lead = 0;
    Animation atLast = None;
};
constexpr Change changes[] = {
    {Does::ChargeThrough, Does::TravelAir, FromFlightToPreCharge, 0.5f, PreCharge},
    {Does::ChargeThrough, Does::ChargeThrough, LateCharge, 0.5f, PreCharge},
    {Does::ChargeThrough, Does::None, None, 1, FromIdleToPreCharge},
    {Does::PingPongShooter, Does::None, FromFlyToFlyShooter},
    {Does::HorizontalMultiShooter, Does::Idle, FromStunToIdle},
    {Does::HorizontalMultiShooter, Does::None, Idle},
    {Does::Idle, Does::Stomp, Stomp},
    {Does::Idle, Does::None, LateCharge},
    {Does::TravelAir, Does::AngleMultiShooter, FromFlightShootToFlight},
    {Does::TravelAir, Does::None, None, 1, FromStunToFlight},
    {Does::TravelGround, Does::None, Walk},
    {Does::AngleMultiShooter, Does::None, FromFlightToShoot},
    {Does::Stomp, Does::PingPongShooter, FromFlyShooterToFly, 0.1f},
    {Does::Stomp, Does::None, None, 0.1f},
};
const Change* Find(Does now, Does before) {
    for (const Change& each : changes)
        if (each.now == now && (each.before == before || each.before == Does::None)) return &each;
    return nullptr;
}

bool IsStunned(Animation now) { return now == Stun || now == StompStun || now == LateCharge; }

void FaceMiddleOfWorld(AIEnemySceneActorBase& boss) {
    boss.FaceTo({float(SessionState::world->worldSizeX) * tileSize / 2, 0});
}

// Its engines, and what it does at the next moment.
class BossState : public Component {
public:
    const Change* waitsFor = nullptr;
    bool isInside = true;    // behind the wall, which it leaves to fight
    float untilOutside = 0;  // seconds

    // Returns whether the sound is a new one.
    bool Hum(std::string_view clip) {
        if (clip == heard) return false;
        heard = clip;
        if (!engine) engine = node->AddComponent<LoopingSound>();
        engine->reach = Fake3DAudioDistance::Long;
        if (clip.empty())
            engine->Stop();
        else
            engine->Play(Sounds::Find(std::string("SFX/").append(clip)));
        return true;
    }

    void OnDestroy() override { BossHealthBar::Hide(); }

private:
    std::string_view heard;
    Ref<LoopingSound> engine;
};
BossState& StateOf(const AIEnemySceneActorBase& boss) { return *boss.node->GetOrAddComponent<BossState>(); }

// While inside, the boss is only visible through its doors, which are as large as it is. The wall hides the rest.
void StandInDoorway(AIEnemySceneActorBase& boss, bool isInside) {
    boss.layer = isInside ? BlockSortingLayerType::BackgroundEffects : BlockSortingLayerType::AIEnemy;
    boss.doorway.reset();
    if (!isInside) return;
    const Vector2 size = boss.Manners().tiles * tileSize, corner = boss.Middle() - size / 2;
    boss.doorway = Rect{corner.x, corner.y, size.x, size.y};
}

// --- Its death: the wreck shakes, and explodes again and again.
class BossDyingAnimation : public Drawable {
public:
    const Sprite* picture = nullptr;
    Vector2 pivot;
    bool looksLeft = false;
    int layer = 0;

    void Update() override {
        constexpr float lasts = 3, remains = 0.25f, apart = 0.32f;
        age += Clock::deltaTime;
        untilNext -= Clock::deltaTime;
        const Vector2 middle = node->Position().XY();
        if (age >= lasts && !std::exchange(hasBurst, true)) {
            ParticleManager::Play("BossLargeExplosion", middle);
            PlayBossSound(SoundType::BossDyingLargeExplosion, middle);
        }
        if (age >= lasts + remains) return Destroy(node);
        if (hasBurst || untilNext > 0) return;
        untilNext = Random::Range(0.1f, 0.3f);
        const Vector2 place = middle + Vector2{Random::Range(-apart, apart), Random::Range(-apart, apart)};
        ParticleManager::Play("BossSmallExplosion", place);
        PlayBossSound(SoundType::BossDyingSmallExplosion, place);
    }
    void Draw(DrawList& list, const Camera&) override {
        if (!picture) return;
        constexpr float shake = 0.03f;
        const Vector2 size = picture->SizeInUnits(), aside{std::sin(age * 71) * shake, std::sin(age * 53) * shake / 2};
        const float way = looksLeft ? -1.0f : 1.0f;
        list.Add({.corner = node->Position().XY() + aside - Vector2{pivot.x * way, pivot.y},
                  .right = {size.x * way, 0},
                  .up = {0, size.y},
                  .part = picture->place,
                  .page = picture->page,
                  .shift = {.lightness = -0.15f}},
                 {layer});
    }

private:
    static void PlayBossSound(SoundType sound, Vector2 place) {
        AudioManager::Play(sound, AIEnemyType::LaboratoryBoss, DistanceToAvatar(place));
    }
    float age = 0, untilNext = 0;
    bool hasBurst = false;
};
}  // namespace

void BossManners::Change(AIEnemySceneActorBase& boss, AIBehaviorType before) {
    const Does now = boss.model.GetCurrentAIBehaviorType();
    const Animation shown = boss.GetCurrentAnimation();
    BossState& state = StateOf(boss);
    state.waitsFor = Find(now, before);
    if (now == Does::TravelGround && state.isInside) {
        state.untilOutside = 1.2f;
        AIEnemies::bossComes.Call();
    } else if (now != Does::None) {
        state.isInside = false;
        BossHealthBar::Show(boss.model.enemyType, boss.model.health);
    }
    StandInDoorway(boss, state.isInside);
    if (now == Does::Idle) {
        const bool crashes = shown == Charge || shown == PreCharge;
        if (before != Does::Stomp && !crashes) return;
        ParticleManager::Play("BossCrash", boss.Middle());
        boss.PlaySound(before == Does::Stomp ? SoundType::AIEnemyStomp : SoundType::LabBossCrash);
    }
    if (now == Does::HorizontalMultiShooter || (now == Does::TravelAir && shown != StompStun)) FaceMiddleOfWorld(boss);
    if (state.waitsFor) boss.Play(state.waitsFor->plays);
}

void BossManners::Step(AIEnemySceneActorBase& boss) {
    BossState& state = StateOf(boss);
    const Does now = boss.model.GetCurrentAIBehaviorType();
    const Animation shown = boss.GetCurrentAnimation();
    if (state.untilOutside > 0) {
        state.untilOutside -= Clock::deltaTime;
        if (state.untilOutside <= 0) StandInDoorway(boss, state.isInside = false);
    }
    const double left = boss.model.GetWaitTimeLeftInSeconds(BrindleTime::Get());
    if (state.waitsFor && state.waitsFor->lead > 0 && left < double(state.waitsFor->lead)) {
        const Animation plays = std::exchange(state.waitsFor, nullptr)->atLast;
        if (now == Does::Stomp) boss.PlaySound(SoundType::AIEnemyPreStomp);
        if (now == Does::ChargeThrough) FaceMiddleOfWorld(boss);
        if (now != Does::TravelAir)
            boss.Play(plays);
        else if (shown != Fly && shown != FromFlightShootToFlight)
            boss.Play(shown == StompStun || shown == Stomp ? FromStompStunToFlight : plays);
    }
    if (now == Does::PingPongShooter && boss.model.way.velocity.x != 0) boss.Face(boss.model.way.velocity.x > 0);
    const bool flies = shown == Fly || shown == FlyShooter || shown == FlightShoot || shown == FromFlyToFlyShooter ||
                       shown == FromFlyShooterToFly || shown == FromFlightToShoot || shown == FromFlightShootToFlight;
    const bool isSilent = IsStunned(shown) || state.isInside;
    const bool isNew = state.Hum(flies ? "lab_boss_jets" : isSilent ? "" : "lab_boss_engine");
    if (isNew && flies) boss.PlaySound(SoundType::LabBossJetStart);
}

void BossManners::Die(AIEnemySceneActorBase& boss) {
    BossHealthBar::SetBossHealthBarCurrentValue(0);
    BossHealthBar::Hide();
    Node* node = Node::Create("BossDying");
    node->SetLayer(boss.node->Layer());
    node->SetPosition(boss.Middle());
    auto* end = node->AddComponent<BossDyingAnimation>();
    end->picture = boss.Picture();
    end->pivot = boss.Pivot();
    end->looksLeft = boss.LooksLeft();
    end->layer = int(boss.layer);
}
