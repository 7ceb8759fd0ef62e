// In dark worlds the local avatar glows. WorldLighting decides how, and draws the darkness around it.
#include "client/avatar/Player.h"
#include "engine/draw/SpriteRenderer.h"

namespace {
constexpr const char* lightName = "WorldLight";

// Brightest in the middle, and transparent at the rim.
const Sprite* GlowPicture() {
    static const Sprite* picture = [] {
        constexpr int size = 192;
        Picture glow(size, size);
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) {
                const Vector2 fromMiddle{float(x) + 0.5f - size / 2, float(y) + 0.5f - size / 2};
                const float share = std::max(0.0f, 1 - fromMiddle.Length() / (size / 2));
                std::fill_n(glow.Pixel(x, y), 3, std::uint8_t(255));
                glow.Pixel(x, y)[3] = std::uint8_t(255 * share * share);
            }
        return Sprites::Add("light/glow", glow, {size / 2, size / 2});
    }();
    return picture;
}
}  // namespace

void Player::SetWorldLighting(LightingType type, float scale, Color color) {
    Node* light = node->Find(lightName);
    if (!light) {
        if (type == LightingType::None) return;
        light = Node::Create(lightName, node);
        light->SetLayer(node->Layer());
        light->SetLocalPosition({0, 0.16f});
        auto* renderer = light->AddComponent<SpriteRenderer>();
        renderer->sprite = GlowPicture();
        renderer->blend = Blend::Additive;
        renderer->sortingOrder = 1;
    }
    light->SetActive(type != LightingType::None && type != LightingType::Mining);  // in mines, crystals turn it on
    light->SetLocalScale({scale, scale});
    auto* renderer = light->GetComponent<SpriteRenderer>();
    renderer->color = color;
    renderer->sortingLayer = int(GetCurrentPlayerSortingLayerType());
}

void Player::UpdateWorldLightingByPlayerWearableOrLightCrystal(float scale) {
    if (Node* light = node->Find(lightName)) light->SetLocalScale({scale, scale});
}
void Player::ActivateWorldLightingPlayerLight() {
    if (Node* light = node->Find(lightName)) light->SetActive(true);
}
void Player::DeactivateWorldLightingPlayerLight() {
    if (Node* light = node->Find(lightName)) light->SetActive(false);
}
