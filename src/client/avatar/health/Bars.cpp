// Two small bars over the avatar: health after a hit, and breath under water. They show and hide themselves.
#include "client/avatar/Player.h"
#include "engine/draw/SpriteRenderer.h"
#include "model/config/Avatar.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr Vector2 barSize{0.26f, 0.03f};
constexpr Vector2 frameSize{0.28f, 0.05f};

// Shows `share` of the strip, from its left end.
void Stretch(Node& strip, Vector2 size, float share = 1) {
    const Vector2 picture = Sprites::White()->SizeInUnits();
    strip.SetLocalPosition(size / -2);
    strip.SetLocalScale({size.x * share / picture.x, size.y / picture.y});
}

Ref<Node> MakeStrip(const char* name, Node* parent, Vector2 size, Color color, int order) {
    Node* strip = Node::Create(name, parent);
    Stretch(*strip, size);
    auto* renderer = strip->AddComponent<SpriteRenderer>();
    renderer->sprite = Sprites::White();
    renderer->color = color;
    renderer->sortingLayer = int(BlockSortingLayerType::Player);
    renderer->sortingOrder = order;
    return strip;
}

void Build(PlayerBar& bar, const char* name, Node* avatar, float height, Color color) {
    if (bar.parent) return;
    bar.parent = Node::Create(name, avatar);
    bar.parent->SetLocalPosition({0, height});
    bar.background = MakeStrip("Background", bar.parent, frameSize, Color::FromBytes(30, 24, 36), 130);
    bar.fill = MakeStrip("Bar", bar.parent, barSize, color, 131);
    bar.parent->SetActive(false);
    bar.parent->SetLayer(avatar->Layer(), true);
}

void Fill(PlayerBar& bar, float share) {
    bar.share = share > 0 ? std::min(share, 1.0f) : 0;  // NaN counts as 0
    if (bar.fill) Stretch(*bar.fill, {barSize.x * bar.fullWidth, barSize.y}, bar.share);
}
}  // namespace

// Some perks change the maximum health: the bar gets longer or shorter with it, around the same middle.
void Player::SetHealthBarWidth(float width) {
    healthBar.fullWidth = width;
    if (healthBar.background) Stretch(*healthBar.background, frameSize + Vector2{barSize.x * (width - 1), 0});
    Fill(healthBar, myPlayerData && isLocalPlayer ? myPlayerData->GetHealthFromZeroToOne() : healthBar.share);
}

void Player::BuildBars() {
    Build(healthBar, "HealthBar", node, 0.43f, Color::FromBytes(226, 66, 66));
    Build(oxygenBar, "OxygenBar", node, 0.48f, Color::FromBytes(92, 190, 240));
}

bool Player::RegainsHealthHere() const {
    const World* world = SessionState::world;
    return world && world->GetBattleState(currentServerPlayerMapPoint) == BattleState::Off &&
           ConfigData::IsHealthRegenerationOnByWorldType(world->worldType);
}

void Player::ShowHealthBar(std::optional<float> share) {
    if (isDead || !healthBar.parent || !node->IsActive()) return;
    healthBar.parent->SetActive(true);
    if (share || myPlayerData) Fill(healthBar, share ? *share : myPlayerData->GetHealthFromZeroToOne());
    StopRoutine(healthBar.showFullRoutine);
    StopRoutine(healthBar.hideRoutine);
    if (RegainsHealthHere()) healthBar.showFullRoutine = StartRoutine(RefillHealthBar());
}

Routine Player::RefillHealthBar() {
    co_await Wait::Seconds(ConfigData::playerHealthReviveTime);
    while (myPlayerData && !myPlayerData->CheckIfPlayerCouldBeRevived()) {
        co_await Wait::NextFrame();
    }
    if (myPlayerData) Fill(healthBar, myPlayerData->GetHealthFromZeroToOne());
    healthBar.hideRoutine = CallLater(ConfigData::playerHideHealthBarTime, [this] { HideHealthBar(); });
}

void Player::ShowHealthBarIfDamaged() {
    if (isLocalPlayer) {
        if (myPlayerData && myPlayerData->health != myPlayerData->GetMaxHitPoints()) ShowHealthBar();
        return;
    }
    // The health of other players is only known from what the server said last.
    if (SessionState::world && SessionState::world->IsBattleOn(currentPlayerMapPoint) && healthBar.share > 0 &&
        healthBar.share < 1)
        ShowHealthBar(healthBar.share);
}

void Player::HideHealthBarLater() {
    if (!node->IsActive()) return;
    healthBar.hideRoutine = CallLater(ConfigData::playerHideHealthBarTime, [this] {
        if (RegainsHealthHere()) HideHealthBar();
    });
}

void Player::HideHealthBar() {
    if (healthBar.parent) healthBar.parent->SetActive(false);
}

void Player::ShowOxygenBar() {
    StopRoutine(oxygenBar.hideRoutine);
    if (oxygenBar.parent) oxygenBar.parent->SetActive(true);
    SetOxygenBarScale();
}
void Player::SetOxygenBarScale() { Fill(oxygenBar, oxygen / ConfigData::playerOxygen); }
void Player::HideOxygenBar() {
    if (oxygenBar.parent) oxygenBar.parent->SetActive(false);
}
void Player::HideOxygenBarWithDelay() {
    StopRoutine(oxygenBar.hideRoutine);
    oxygenBar.hideRoutine = CallLater(ConfigData::playerHideOxygenBarTime, [this] { HideOxygenBar(); });
}

void Player::StopAllBarRoutines() {
    StopRoutine(std::exchange(healthBar.showFullRoutine, {}));
    StopRoutine(std::exchange(healthBar.hideRoutine, {}));
    StopRoutine(std::exchange(oxygenBar.hideRoutine, {}));
}
