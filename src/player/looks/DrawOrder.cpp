// In which layer of the world an avatar is drawn, and in front of which other avatars: each level moves all of its
// pictures by the same step.
#include "config/Geometry.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/TextLabel.h"
#include "player/avatar/Player.h"
#include "player/looks/PlayerLooks.h"

namespace {
// Base numbers at level 0. The fill stays one above its background at each level, because both get
// the same add.
constexpr int wrenchOrder = 120, barOrder = 131, barBackgroundOrder = 130;

// A missing node, or one without a SpriteRenderer, is passed over, so callers needn't check first.
void SetOrder(Node* node, int order) {
    if (!node) return;
    if (auto* picture = node->GetComponent<SpriteRenderer>()) picture->sortingOrder = order;
}
void SetLayer(Node* node, BlockSortingLayerType layer) {
    if (!node) return;
    if (auto* picture = node->GetComponent<SpriteRenderer>()) picture->sortingLayer = int(layer);
}
}  // namespace

void Player::SetPlayerSortingOrderName(BlockSortingLayerType layer) {
    // Kept even while there are no looks to move, so the choice isn't lost when the method returns
    // early.
    currentPlayerSortingLayerType = layer;
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetSortingLayerName(layer);
    SetLayer(wrench, layer);
}

void Player::SetPlayerRenderOrder(int level) {
    // A level can be set before the avatar has started; the start is then run first.
    if (!isStartDone) MyStart();
    playerRenderOrderLevel = level;
    setPlayerRenderOrderFlag = true;
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetSortingLayerOrder(level);
    // The body's parts get the bare level, while wrench and bars get it multiplied here. At level
    // 2 the wrench stands at 120 plus twice the step, the fills at 131 plus the same.
    const int add = level * ConfigData::playerSortingOrderLevelAdd;
    SetOrder(wrench, wrenchOrder + add);
    for (const PlayerBar* bar : {&healthBar, &oxygenBar}) {
        SetOrder(bar->fill, barOrder + add);
        SetOrder(bar->background, barBackgroundOrder + add);
    }
}

void Player::SetPlayerAlpha(float alpha) {
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetAlpha(alpha);
}
void Player::SetPlayerAlphaForPortalAnimation(float alpha) { SetPlayerAlpha(alpha); }
