#include "client/looks/CharacterRenderOrderController.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/OverHeads.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
// Two faces are both visible if they are this far apart, sideways or vertically.
constexpr float apart = 0.2f, above = 0.26f;
constexpr float together = 0.5f;  // avatars closer than this stand together
constexpr float step = 0.005f;    // per frame; slower avatars are standing still
constexpr Vector2 places[] = {{0, 0},     {-0.22f, 0},     {0.22f, 0},     {-0.26f, 0.28f}, {0.26f, 0.28f},
                              {0, 0.28f}, {-0.22f, 0.56f}, {0.22f, 0.56f}, {0, 0.56f}};

// The buttons of the display cover the edges of the world. Near them, everybody moves towards the inner side.
Vector2 Inwards(Vector2 aside, Vector2 place) {
    constexpr float edge = 4 * ConfigData::tileSizeX, width = 0.22f;
    const World* world = SessionState::world;
    if (aside.x < 0 && place.x < edge) return {width - aside.x, aside.y};
    if (aside.x > 0 && world && place.x > float(world->worldSizeX) * ConfigData::tileSizeX - edge)
        return {-width - aside.x, aside.y};
    return aside;
}
}  // namespace

void CharacterRenderOrderController::Awake() { ControllerHelper::characterRenderOrderController = this; }

void CharacterRenderOrderController::AddPlayer(Player& player) {
    if (!ControllerHelper::characterRenderOrderController)
        Node::Create("CharacterRenderOrderController")->AddComponent<CharacterRenderOrderController>();
    auto& players = ControllerHelper::characterRenderOrderController->players;
    if (std::ranges::any_of(players, [&](const Standing& each) { return each.player.Get() == &player; })) return;
    players.emplace(player.isLocalPlayer ? players.begin() : players.end())->player = &player;
}

Vector2 CharacterRenderOrderController::SeenPlaceOf(const Player& player) {
    return (player.wrapper ? *player.wrapper : *player.node).Position().XY();
}

void CharacterRenderOrderController::LateUpdate() {
    std::erase_if(players, [](const Standing& each) { return !each.player || !each.player->node->IsActive(); });
    if (players.empty()) return;
    SetLevels();
    Arrange();
    LowerBackRows();
    for (Standing& each : players) {
        if (each.player->playerRenderOrderLevel != each.level) each.player->SetPlayerRenderOrder(each.level);
        GoAside(each);
    }
}

// The first avatar is in front of all others. Each one lifts up to three of those nearby that aren't lifted yet, the
// latest first, to the level of their index.
void CharacterRenderOrderController::SetLevels() {
    for (Standing& each : players) each.level = 0;
    players[0].level = ConfigData::playerMaxAmount + 1;
    for (std::size_t i = 0; i < players.size(); i++) {
        const Vector2 place = players[i].player->node->Position().XY();
        int left = 3;
        for (std::size_t j = players.size() - 1; j > i && left > 0; j--) {
            const Vector2 way = players[j].player->node->Position().XY() - place;
            if (players[j].level != 0 || way.x * way.x + way.y * way.y >= ConfigData::playerDistanceRenderOrder)
                continue;
            players[j].level = int(j);
            left--;
        }
    }
}

// An avatar that stops near others is drawn around the first of them, at a place where no face is hidden. A moving
// avatar is drawn where it is, and one in a hiding place isn't given away by the others making room.
void CharacterRenderOrderController::Arrange() {
    static std::vector<Vector2> faces;
    faces.clear();
    for (Standing& each : players) {
        const Vector2 place = each.player->node->Position().XY();
        const bool isHidden = each.player->GetCurrentAnimation() == AnimationNames::Invisible;
        each.isStill = Distance(std::exchange(each.place, place), place) < step && !isHidden;
        each.aside = {};
        each.isTogether = false;
        if (!each.isStill) continue;
        Vector2 middle = place;
        for (Standing& other : players) {
            if (&other == &each) break;
            if (!other.isStill || Distance(other.place, place) >= together) continue;
            each.isTogether = other.isTogether = true;
            if (middle == place && Distance(other.place, place) < together / 2) middle = other.place;
        }
        const auto isFree = [](Vector2 wanted) {
            return std::ranges::none_of(faces, [wanted](Vector2 face) {
                return std::abs(face.x - wanted.x) < apart && std::abs(face.y - wanted.y) < above;
            });
        };
        for (const Vector2 aside : places) {
            const Vector2 wanted = aside == Vector2{} ? place : middle + Inwards(aside, middle);
            if (!isFree(wanted)) continue;
            each.aside = wanted - place;
            break;
        }
        faces.push_back(place + each.aside);
    }
}

// Avatars that are drawn higher up stand behind those below them.
void CharacterRenderOrderController::LowerBackRows() {
    for (Standing& behind : players)
        for (Standing& front : players)
            if (behind.aside.y > front.aside.y && behind.level > front.level &&
                std::abs(behind.place.x - front.place.x) < 1)
                std::swap(behind.level, front.level);
}

// Moves the body smoothly. Speech bubbles and names keep clear of the faces of avatars that stand together.
void CharacterRenderOrderController::GoAside(Standing& each) {
    constexpr float speed = 0.8f;
    constexpr Rect face{-0.1f, 0.12f, 0.2f, 0.2f};
    Node* body = each.player->wrapper;
    if (!body) return;
    const Vector2 now = body->LocalPosition().XY();
    if (const float way = Distance(now, each.aside); way > 0)
        body->SetLocalPosition(Lerp(now, each.aside, speed * Clock::deltaTime / way));
    const Camera* camera = Camera::Main();
    if (!each.isTogether || !camera) return each.head.reset();
    if (!each.head) each.head = std::make_shared<Hanging>(Hanging::Kind::Fixed);
    const Vector2 corner = body->Position().XY() + Vector2{face.x, face.y},
                  far = corner + Vector2{face.width, face.height};
    const Vector2 from = camera->SceneToScreen(corner), to = camera->SceneToScreen(far);
    each.head->Place({from.x, from.y, to.x - from.x, to.y - from.y});
}
