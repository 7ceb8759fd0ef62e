#include "client/view/TileBehaviour.h"

#include "client/session/ControllerHelper.h"
#include "client/view/TileAnimations.h"

namespace {
struct Maker {
    TileBehaviours::Kinds kinds;
    TileBehaviours::Make make;
};
std::vector<Maker>& Makers() {
    static std::vector<Maker> makers;
    return makers;
}
}  // namespace

void TileBehaviours::Register(Kinds kinds, Make make) { Makers().push_back({kinds, make}); }

bool TileBehaviours::Has(BlockType type) {
    return std::ranges::any_of(Makers(), [&](const Maker& maker) { return maker.kinds(type); });
}

std::vector<std::shared_ptr<RunningTile>> TileBehaviours::MakeFor(Vector2i mapPoint, BlockType type) {
    std::vector<std::shared_ptr<RunningTile>> made;
    for (const Maker& maker : Makers()) {
        if (!maker.kinds(type)) continue;
        made.push_back(maker.make());
        made.back()->mapPoint = mapPoint;
        made.back()->blockType = type;
    }
    return made;
}

int RunningTile::EffectFrameCount() const { return ControllerHelper::tileAnimations->EffectFrameCount(mapPoint); }
void RunningTile::ShowFrame(int frame) const { ControllerHelper::tileAnimations->SetFrame(mapPoint, frame); }
void RunningTile::ShowEffect(int frame, float alpha) const {
    ControllerHelper::tileAnimations->SetEffect(mapPoint, frame, alpha);
}
void RunningTile::ShowLight(float alpha) const { ControllerHelper::tileAnimations->SetLight(mapPoint, alpha); }
