// Arrows point at the sleep pods, whose light fills the room. The player chooses one and makes a character; then a soul
// comes down the cable, goes below the pods to the chosen one, and the avatar steps out of it.
#include "features/tutorial/Pods.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "features/tutorial/Guides.h"
#include "features/tutorial/Steps.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Geometry.h"
#include "model/config/ItemTypes.h"
#include "model/world/World.h"

namespace {
using enum BlockType;

Vector2 PlaceOf(Vector2i mapPoint) { return WorldController::ConvertMapPointToWorldPoint(mapPoint); }
using Here::Avatar, Here::CurrentWorld;

ParticleSystem* AddParticles(Node* node, const char* look) {
    auto* particles = node->AddComponent<ParticleSystem>();
    particles->look = ParticleLooks::Find(look);
    particles->sortingLayer = int(BlockSortingLayerType::FrontEffects);
    particles->Play();
    return particles;
}

class PodChoice : public Component {
public:
    std::function<void()> onChosen;

    void Awake() override;
    void Update() override;

private:
    SpriteRenderer* AddLight(Vector2 place);
    void TakeTouch();
    Routine GoOn(Vector2i pod);
    Routine Fly(Vector2i pod);
    void StepOut(Vector2i pod);

    std::vector<Ref<Node>> arrows;
    std::vector<Ref<SpriteRenderer>> lights;
    float time = 0;
    bool isChosen = false;
};

void PodChoice::Awake() {
    const World& world = CurrentWorld();
    for (Vector2i p; p.y < world.worldSizeY; p.y++)
        for (p.x = 0; p.x < world.worldSizeX; p.x++) {
            if (world.GetBlockType(p) != TutorialSleepPod) continue;
            Node* arrow = Node::Create("PodArrow", node);
            constexpr Vector2 toItsMiddle{0.08f, -0.08f};  // the picture's origin is a corner
            arrow->SetPosition(PlaceOf(p + Vector2i{0, 1}) + toItsMiddle);
            arrow->SetRotation(180);
            auto* picture = arrow->AddComponent<SpriteRenderer>();
            picture->sprite = Sprites::Find("ui/misc/ArrowActiveOrange");
            picture->sortingLayer = int(BlockSortingLayerType::FrontEffects);
            arrows.push_back(arrow);
            lights.push_back(AddLight(PlaceOf(p)));
        }
}

SpriteRenderer* PodChoice::AddLight(Vector2 place) {
    constexpr float size = 4;
    Node* light = Node::Create("PodLight", node);
    auto* glow = light->AddComponent<SpriteRenderer>();
    glow->sprite = Sprites::Find("blocks/EntrancePortal.light");
    glow->blend = Blend::Additive;
    glow->color.a = 0;
    glow->sortingLayer = int(BlockSortingLayerType::BlockDamage);  // it falls on walls and floor
    if (glow->sprite)
        light->SetPosition(place + Vector2{0, ConfigData::tileSizeY} - glow->sprite->SizeInUnits() * (size / 2));
    light->SetLocalScale({size, size});
    return glow;
}

void PodChoice::Update() {
    time += Clock::deltaTime;
    for (const Ref<Node>& arrow : arrows) {
        const float hop = 1 + 0.15f * std::sin(6 * time);
        if (arrow) arrow->SetLocalScale({hop, hop});
    }
    // The lights fade in slowly, and pulse in turn.
    for (std::size_t i = 0; i < lights.size(); i++)
        if (lights[i]) lights[i]->color.a = std::min(1.0f, time) * (0.4f + 0.1f * std::sin(2 * time + 2 * float(i)));
    if (!isChosen) TakeTouch();
}

// A pod, or the tile above it.
void PodChoice::TakeTouch() {
    const Camera* eye = Camera::Main();
    if (Input::Touches().size() != 1 || !eye) return;
    const Vector2i touched =
        WorldController::ConvertWorldPointToMapPoint(eye->ScreenToScene(Input::Touches().front().position));
    for (const Vector2i p : {touched - Vector2i{0, 1}, touched}) {
        if (!CurrentWorld().IsMapPointInWorld(p) || CurrentWorld().GetBlockType(p) != TutorialSleepPod) continue;
        isChosen = true;
        TutorialAnalytics::Record(TutorialAnalytics::Step::PodSelected);
        AudioManager::Play(SoundType::SelectionClick);
        for (const Ref<Node>& arrow : arrows)
            if (arrow) Destroy(arrow.Get());
        if (onChosen) onChosen();
        StartRoutine(GoOn(p));
        return;
    }
}

Routine PodChoice::GoOn(Vector2i pod) {
    constexpr Screen character = Screen::CharacterCreationPopupUI;
    RootUI* root = ControllerHelper::rootUI;
    root->Open(character);
    co_await Wait::Seconds(0.5);
    while (root->DoesOrderOfMenusContain(character)) {
        co_await Wait::NextFrame();
    }
    co_await Fly(pod);
    StepOut(pod);
}

Routine PodChoice::Fly(Vector2i pod) {
    constexpr float speed = 0.75f;  // scene units a second
    const Vector2i cable = CurrentWorld().GetFirstMapPointOfBlockType(TutorialCablePortal).value_or(pod);
    const Vector2 end = PlaceOf(pod) - Vector2{0, ConfigData::tileSizeY / 2},
                  below = PlaceOf(pod) - Vector2{0, ConfigData::tileSizeY};
    const Vector2 corner{PlaceOf(cable).x, below.y}, beginning = corner + Vector2{0, 7 * ConfigData::tileSizeY};
    Node* soul = Node::Create("TutorialSoul", node);
    soul->SetPosition(beginning);
    ParticleSystem* glow = AddParticles(soul, "Soul");
    AudioManager::Play(SoundType::CinematicsEnd);
    Vector2 from = beginning;
    const std::array<Vector2, 3> path{corner, below, end};
    for (const Vector2 to : path) {
        const float length = std::max(0.01f, Distance(from, to));
        for (float way = 0; way < 1; way += Clock::deltaTime * speed / length) {
            soul->SetPosition(from + (to - from) * way);
            Node* avatar = Avatar().node;
            avatar->SetPosition({soul->Position().x, avatar->Position().y, avatar->Position().z});
            co_await Wait::NextFrame();
        }
        from = to;
    }
    glow->Stop();
    AddParticles(Node::Create("PodBurst", node), "PodBurst")->node->SetPosition(PlaceOf(pod));
    AudioManager::Play(SoundType::TutorialPodEffect);
    co_await Wait::Seconds(0.4);
}

void PodChoice::StepOut(Vector2i pod) {
    WorldController& controller = *ControllerHelper::worldController;
    controller.world->SetBlock(None, pod);
    controller.RemoteSetBlock(TutorialSleepPodOpen, pod, LayerType::Block);
    Player& avatar = Avatar();
    avatar.SetPlayerSortingOrderName(BlockSortingLayerType::Player);
    avatar.SetPlayerAllHueSatBrightToNormal();
    avatar.CallLater(0.5f, [] {
        Avatar().ChangeFaceToHitPointIsTooFarWithTimeToKeepOn(Avatar().GetPlayerMapPoint() + Vector2i{1, 0}, 0.6f);
    });
    StaticPlayer::playerData->ChangeTutorialState(TutorialState::TutorialPhase2, false);
    TutorialAnalytics::Record(TutorialAnalytics::Step::CharacterCreated);
    if (auto* tutorial = TutorialHelperAnimationsLogic::GetInstance()) tutorial->ShowWayToPortal();
}
}  // namespace

void Pods::ShowArrows(Node* owner, std::function<void()> onChosen) {
    owner->GetOrAddComponent<PodChoice>()->onChosen = std::move(onChosen);
}

void Pods::LightPortal(const Node* bubbles, Vector2i avatar) {
    constexpr Vector2i onTheWay[] = {{48, 38}, {49, 38}, {49, 39}, {48, 39}};
    Node* shown = nullptr;
    if (bubbles && std::ranges::find(onTheWay, avatar) == std::end(onTheWay))
        for (const auto& bubble : bubbles->Children())
            if (Node* button = bubble->Find("Bubble"); !shown && button && button->IsActive()) shown = button;
    Guides::LightBubble(shown);
}
