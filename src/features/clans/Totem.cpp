// A clan's totem: it grows with the clan's level, and glitters more from level to level.
#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/ParticleManager.h"
#include "client/view/TileFigure.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "model/config/Limits.h"
#include "model/items/SmallRecords.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr float halfTile = 0.16f;

class ClanTotemVisualization : public TileActor {
public:
    void Start() override {
        Node* figure = Node::Create("Totem", node);
        picture = figure->AddComponent<SpriteRenderer>();
        picture->sortingLayer = int(BlockSortingLayerType::PropsWithAlpha);  // players pass in front of it
        sparks = Node::Create("Sparks", node)->AddComponent<ParticleSystem>();
        sparks->sortingLayer = int(BlockSortingLayerType::PropsEffects);
        node->SetLayer(node->Layer(), true);
        RecordChanged();
    }

    void RecordChanged() override {
        if (!picture) return;  // not created yet; it will start with the data of that moment
        const WorldItem item = SessionState::world ? SessionState::world->GetWorldItemData(mapPoint) : nullptr;
        const auto* totem = As<ClanTotemData>(item);
        constexpr int topLevel = ConfigData::clanMaxLevel;
        const int before = std::exchange(level, std::clamp(totem ? totem->level : 1, 1, topLevel));
        const Sprite* sprite = ControllerHelper::genericStorage->GetClanTotemLevelSprite(level - 1);
        if (before == level || !sprite) return;
        picture->sprite = sprite;
        const Vector2 size = sprite->SizeInUnits();
        picture->node->SetLocalPosition({-size.x / 2, -halfTile});
        sparks->node->SetLocalPosition({0, size.y / 2 - halfTile});
        sparks->look = ParticleLooks::Find("TotemSparks");
        sparks->look.rate = float(level) / 2;
        sparks->look.area = size * 0.8f;
        sparks->Play();
        if (before == 0 || before > level) return;
        ParticleManager::Play("LevelReached", node->Position().XY() + Vector2{0, size.y});
        AudioManager::Play(SoundType::LevelUpClan);
    }

private:
    int level = 0;  // that is shown
    Ref<SpriteRenderer> picture;
    Ref<ParticleSystem> sparks;
};
const TileFigure<ClanTotemVisualization> ENTRY{BlockType::ClanTotem};
}  // namespace
