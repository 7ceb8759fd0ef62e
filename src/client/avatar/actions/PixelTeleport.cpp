#include "client/avatar/actions/PixelTeleport.h"

#include <cmath>

#include "base/Turn.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "engine/draw/Still.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Layers.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;
constexpr BlockSet spinning{VortexPortal,       Portal,        AnniversaryPortal,  PortalWOTW,     NetherGroupPortal,
                            LabEnterPortal,     LabExitPortal, BluePortal,         RiftPortal,     PortalFactionDark,
                            PortalFactionLight, PortalCryptic, PortalVantoraMines, PortalMineExit, PortalMiningEntry,
                            JetRaceGroupPortal};

constexpr Vector2 middle{0, 0.11f};  // from the feet
constexpr float pixelsPerUnit = 100;
constexpr float turnSeconds = 0.4f, fullTurn = 720;
// Each pixel waits for up to a second and a half, and then fades within an eighth of a second.
constexpr float longestWait = 1.5f, changeSeconds = 0.125f;

// A random number for each place. The parts of an avatar overlap, and pixels in the same place must fade together.
float Chance(Vector2 pixel) {
    const auto x = std::uint32_t(int(std::floor(pixel.x)) + 512), y = std::uint32_t(int(std::floor(pixel.y)) + 512);
    std::uint32_t mixed = (x + y * 1024) * 2654435761u;
    mixed = (mixed ^ mixed >> 15) * 2246822519u;
    return float(mixed >> 8) / float(1 << 24);
}
}  // namespace

PixelTeleport& PixelTeleport::Begin(Player& avatar, BlockType portal) {
    auto* effect = avatar.GetComponent<PixelTeleport>();
    if (effect) DestroyNow(effect);
    effect = avatar.node->AddComponent<PixelTeleport>();
    effect->avatar = &avatar;
    effect->turns = spinning.Contains(portal);
    effect->isAtOnce = portal == TutorialCablePortal || ConfigData::IsBlockCheckPoint(portal);
    avatar.SetPlayerAlpha(1);
    effect->TakePicture();
    avatar.SetPlayerAlpha(0);
    Familiars::HideFamiliar(avatar);
    return *effect;
}

void PixelTeleport::ActivateOut(Player& avatar, BlockType portal) {
    avatar.skipFirstFallPlayerDust = true;
    avatar.isFirstStartFallDone = false;
    Begin(avatar, portal).isArrival = false;
    avatar.PlaySound(SoundType::GoOutPortal, portal);
}

void PixelTeleport::ActivateIn(Player& avatar, BlockType portal) {
    avatar.skipFirstFallPlayerDust = true;
    avatar.PlayMainAnimation(AnimationNames::Idle);
    avatar.SetPupilsDirection(Player::Direction::Center);
    Begin(avatar, portal).isArrival = true;
    avatar.PlaySound(SoundType::GoInPortal, portal);
}

void PixelTeleport::TakePicture() {
    const Node& body = *avatar->wrapperDirectionScale;
    const float side = body.LocalScale().x < 0 ? -1 : 1;
    Still still;
    still.Take(body);
    picture = still.Quads();
    for (Quad& quad : picture) {
        quad.clip = 0;
        for (Vector2* each : {&quad.corner, &quad.right, &quad.up}) each->x *= side;
        quad.corner -= middle;
    }
}

void PixelTeleport::Update() {
    age += Clock::deltaTime;
    const float length = turns ? turnSeconds : isAtOnce ? 2 * changeSeconds : longestWait + changeSeconds;
    if (age >= length || picture.empty()) Finish();
}

void PixelTeleport::Finish() {
    if (avatar && isArrival) {
        avatar->SetPlayerAlpha(1);
        avatar->ActivatePoisonedParticleSystem();
        avatar->ShowHealthBarIfDamaged();
        Familiars::ShowFamiliar(*avatar);
        if (avatar->isLocalPlayer && ControllerHelper::worldButtonsUI) ControllerHelper::worldButtonsUI->ForceUpdate();
    }
    Destroy(this);
}

void PixelTeleport::Draw(DrawList& list, const Camera&) {
    if (!turns) {
        for (const Quad& quad : picture) DrawPixels(list, quad);
        return;
    }
    const float progress = std::min(age / turnSeconds, 1.0f), scale = isArrival ? progress : 1 - progress;
    const Vector2 right = Toward(-fullTurn * progress) * scale;
    const Vector2 place = node->Position().XY() + middle;
    const Affine spin{.xx = right.x, .xy = right.y, .yx = -right.y, .yy = right.x, .x = place.x, .y = place.y};
    for (Quad quad : picture) {
        quad.corner = spin.Point(quad.corner);
        quad.right = spin.Direction(quad.right);
        quad.up = spin.Direction(quad.up);
        list.Add(quad, {int(BlockSortingLayerType::Player), 10});
    }
}

void PixelTeleport::DrawPixels(DrawList& list, const Quad& quad) const {
    const int columns = std::max(1, int(std::round(quad.part.width))),
              rows = std::max(1, int(std::round(quad.part.height)));
    const Vector2 right = quad.right / float(columns), up = quad.up / float(rows);
    const Vector2 origin = node->Position().XY() + middle;
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++) {
            const Vector2 corner = quad.corner + right * float(column) + up * float(row);
            Quad pixel = quad;
            pixel.tint.a *= ShareLeft((corner + (right + up) / 2) * pixelsPerUnit);
            if (pixel.tint.a <= 0) continue;
            pixel.corner = origin + corner;
            pixel.right = right;
            pixel.up = up;
            pixel.part = {quad.part.x + float(column), quad.part.y + float(rows - 1 - row), 1, 1};
            list.Add(pixel, {int(BlockSortingLayerType::Player), 10});
        }
}

float PixelTeleport::ShareLeft(Vector2 pixel) const {
    const float wait = isAtOnce ? changeSeconds : longestWait * Chance(pixel);
    const float changed = std::clamp((age - wait) / changeSeconds, 0.0f, 1.0f);
    return isArrival ? changed : 1 - changed;
}
