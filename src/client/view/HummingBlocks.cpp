// Beehives and warning lights can be heard nearby, for as long as they are on.
#include <cmath>

#include "client/audio/LoopingSound.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileBehaviour.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"

namespace {
struct Hum {
    BlockType block;
    const char* clip;
    Fake3DAudioDistance reach;
};
constexpr Hum hums[] = {{BlockType::WildBeeHive, "SFX/bees", Fake3DAudioDistance::ShorterThanShort},
                        {BlockType::WarningLight, "SFX/warning_light", Fake3DAudioDistance::Short}};

const Hum* HumOf(BlockType type) {
    const auto* found = std::ranges::find(hums, type, &Hum::block);
    return found == std::end(hums) ? nullptr : found;
}

class HummingTile : public RunningTile {
public:
    void End() override { FallSilent(); }

    void FixedStep() override {
        constexpr int earshot = 5;  // tiles, in each direction
        const WorldController* controller = ControllerHelper::worldController;
        if (!controller || !controller->player) return FallSilent();
        const Vector2i way = controller->player->GetPlayerMapPoint() - mapPoint;
        if (std::abs(way.x) > earshot || std::abs(way.y) > earshot) return FallSilent();
        if (source) return;
        source = Node::Create("Hum", ControllerHelper::tileAnimations->node);
        source->SetPosition(WorldController::ConvertMapPointToWorldPoint(mapPoint));
        const Hum& hum = *HumOf(blockType);
        auto* sound = source->AddComponent<LoopingSound>();
        sound->volume = 0.5f;  // it goes on and on
        sound->reach = hum.reach;
        sound->Play(Sounds::Find(hum.clip));
    }

private:
    void FallSilent() {
        if (source) Destroy(source);
        source = {};
    }
    Ref<Node> source;  // only while somebody can hear it
};

const TileBehaviour<HummingTile> hummingTiles{[](BlockType type) { return HumOf(type) != nullptr; }};
}  // namespace
