// In which layer of the world an avatar is drawn, and in front of which other avatars: each level moves all of its
// pictures by the same step.
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/TextLabel.h"
#include "model/config/Geometry.h"

namespace {
constexpr int nameOrderInLayer = 120, wrenchOrderInLayer = 120, dustAndSplashOriginalOrderInLayer = 100;
constexpr int barOriginalOrderInLayer = 131, barBackgroundOriginalOrderInLayer = 130;
constexpr int lightOriginalOrderInLayer = 1;
constexpr const char* lightName = "WorldLight";

// For the pictures and texts on a node and below it.
template <class Change>
void ForEachShown(Node* node, Change change) {
    if (!node) return;
    if (auto* picture = node->GetComponent<SpriteRenderer>()) change(*picture);
    if (auto* label = node->GetComponent<TextLabel>()) change(*label);
    for (const auto& child : node->Children()) ForEachShown(child.get(), change);
}
void SetOrder(Node* node, int order) {
    ForEachShown(node, [&](auto& shown) { shown.sortingOrder = order; });
}
void SetLayer(Node* node, BlockSortingLayerType layer) {
    ForEachShown(node, [&](auto& shown) { shown.sortingLayer = int(layer); });
}
Node* NameLabelOf(const Player& player) { return player.uiWrapper ? player.uiWrapper->Find("PlayerName") : nullptr; }
}  // namespace

// Poison bubbles and the frost in front of the eyes stay in the layer where they began.
void Player::SetPlayerSortingOrderName(BlockSortingLayerType layer) {
    currentPlayerSortingLayerType = layer;
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetSortingLayerName(layer);
    SetLayer(NameLabelOf(*this), layer);
    SetLayer(wrench, layer);
    SetLayer(node->Find(lightName), layer);
    if (looks->neckSparkles) looks->neckSparkles->sortingLayer = int(layer);
    for (const Ref<ParticleSystem>& each : effects)
        if (each && each.Get() != FindEffect(AvatarEffect::Poison)) each->sortingLayer = int(layer);
    Familiars::SetSortingOrder(*this);
}

void Player::SetPlayerRenderOrder(int level) {
    if (!isStartDone) MyStart();
    const int add = level * ConfigData::playerSortingOrderLevelAdd;
    const int move = add - std::exchange(playerRenderOrderLevel, level) * ConfigData::playerSortingOrderLevelAdd;
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetSortingLayerOrder(level);
    SetOrder(NameLabelOf(*this), nameOrderInLayer + add);
    SetOrder(wrench, wrenchOrderInLayer + add);
    SetOrder(node->Find(lightName), lightOriginalOrderInLayer + add);
    for (const PlayerBar* bar : {&healthBar, &oxygenBar}) {
        SetOrder(bar->background, barBackgroundOriginalOrderInLayer + add);
        SetOrder(bar->fill, barOriginalOrderInLayer + add);
    }
    looks->playerDust->SetSortingOrder(dustAndSplashOriginalOrderInLayer + add);
    looks->playerSplash->SetSortingOrder(dustAndSplashOriginalOrderInLayer + add);
    for (const Ref<ParticleSystem>& each : {looks->neckSparkles, looks->eyeSparkles})
        if (each) each->sortingOrder += move;
    for (const Ref<ParticleSystem>& each : effects)
        if (each) each->sortingOrder += move;
    Familiars::SetSortingOrder(*this);
}

void Player::SetPlayerAlpha(float alpha) {
    if (!looks) return;
    for (AnimatorBrindle* part : looks->body.All()) part->SetAlpha(alpha);
    Familiars::FadeFamiliar(*this, alpha);
}
void Player::SetPlayerAlphaForPortalAnimation(float alpha) { SetPlayerAlpha(alpha); }
