// Blocks that do more than play their frames while they are animated: traps, beams, glows. A feature registers its
// kinds by a rule:
//     static const TileBehaviour<TrapCycle> traps{ConfigData::IsBlockTrap};
// Each such tile gets an object of its own for as long as it is animated.
#pragma once
#include <memory>

#include "base/Entry.h"
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class WorldItemBase;

class RunningTile {
public:
    virtual ~RunningTile() = default;
    virtual void Begin(const WorldItemBase* /*item*/) {}  // the record on the tile, if it has one
    virtual void FixedStep() {}
    virtual void End() {}  // also called before it begins anew

    Vector2i mapPoint;  // both are set before Begin
    BlockType blockType = BlockType::None;

protected:
    // A picture set here is no longer animated automatically.
    int EffectFrameCount() const;
    void ShowFrame(int frame) const;
    void ShowEffect(int frame, float alpha = 1) const;
    void ShowLight(float alpha) const;  // 0: none
};

namespace TileBehaviours {
using Kinds = bool (*)(BlockType type);
using Make = std::shared_ptr<RunningTile> (*)();
void Register(Kinds kinds, Make make);
bool Has(BlockType type);
std::vector<std::shared_ptr<RunningTile>> MakeFor(Vector2i mapPoint, BlockType type);
}  // namespace TileBehaviours

template <class T>
struct TileBehaviour {
    explicit TileBehaviour(TileBehaviours::Kinds kinds) {
        TileBehaviours::Register(kinds, []() -> std::shared_ptr<RunningTile> { return std::make_shared<T>(); });
    }
};
