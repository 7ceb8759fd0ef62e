// Whatever the code treats as special has the pictures for it: otherwise it would stand still, or stay dark, and nobody
// would notice.
#include <gtest/gtest.h>

#include "client/looks/WearableAnimationStorage.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/MovingTiles.h"
#include "engine/scene/Scene.h"
#include "features/traps/TrapCycle.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/items/DataFactory.h"
#include "model/items/Signs.h"

using enum BlockType;

namespace {
class MovingTilesTest : public testing::Test {
protected:
    MovingTilesTest() {
        ConfigData::InitConfigData();
        GenericStorage::MakeOnce();
        storage = ControllerHelper::genericStorage;
    }
    ~MovingTilesTest() override { Scenes::EndAll(); }

    std::size_t Frames(BlockType type) const { return storage->GetBlockSprites(type).size(); }
    std::size_t OtherFrames(BlockType type) const { return storage->GetBlockAnotherStateSprites(type).size(); }
    std::size_t EffectFrames(BlockType type) const { return storage->GetBlockEffectSprites(type).size(); }

    GenericStorage* storage;
};

bool IsInStep(BlockType type) {
    return std::ranges::any_of(MovingTiles::groups,
                               [type](const auto& group) { return type >= group.first && type <= group.second; });
}
bool HasOwnMode(BlockType type) {
    return std::ranges::any_of(MovingTiles::ownModes, [type](const auto& mode) { return mode.first.Contains(type); });
}
// Traps with a light pattern of their own.
bool Lights(BlockType type) {
    constexpr int frames = 14;
    const TrapCycle usual(SpikeTrap, frames), own(type, frames);
    for (int frame = 0; frame < frames; frame++)
        if (usual.Glow(frame, false) != own.Glow(frame, false)) return true;
    return false;
}
bool Talks(BlockType type) { return As<IRandomSign>(DataFactory::SpawnDataClassForEnum(type)); }
}  // namespace

TEST_F(MovingTilesTest, HaveThePicturesForWhatTheyDo) {
    const struct {
        const char* needs;
        std::function<bool(BlockType)> isSpecial, has;
    } rules[] = {
        {"a second state", [](BlockType type) { return MovingTiles::otherStateLoops.Contains(type); },
         [&](BlockType type) { return OtherFrames(type) > 0; }},
        {"a way to open", ConfigData::IsAnyDoor,  // or panes that slide aside
         [&](BlockType type) { return OtherFrames(type) > 0 || EffectFrames(type) > 0; }},
        {"frames, or it never comes to rest",
         [](BlockType type) {
             return ConfigData::GetHitBuffer(type) > 0 && ConfigData::GetSpriteAnimationLoopCount(type) > 0;
         },
         [&](BlockType type) { return Frames(type) > 1 || OtherFrames(type) > 1; }},
        {"frames in step with its neighbours'", IsInStep, [&](BlockType type) { return Frames(type) > 1; }},
        {"frames, and to be one that moves", HasOwnMode,
         [&](BlockType type) { return Frames(type) > 1 && ConfigData::ShouldBlockUseSpriteAnimation(type); }},
        {"something that answers a touch", ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage,
         [&](BlockType type) { return Frames(type) > 1 || OtherFrames(type) > 0 || EffectFrames(type) > 0; }},
        {"something that moves while it talks", Talks,
         [&](BlockType type) { return Frames(type) > 1 || EffectFrames(type) > 0; }},
        {"an attack that is seen, or it never strikes",
         [](BlockType type) { return ConfigData::IsBlockTrap(type) && !ConfigData::IsBlockDamageBeamTrap(type); },
         [&](BlockType type) { return EffectFrames(type) > 1; }},
        {"a light", [](BlockType type) { return ConfigData::IsBlockTrap(type) && Lights(type); },
         [&](BlockType type) { return storage->GetBlockLightSprite(type) != nullptr; }},
        {"a flash, or no bullet leaves it",
         [](BlockType type) {
             return ConfigData::GetBlockHandItemType(type) == HandItemType::Gun ||
                    ConfigData::ShouldWeaponDoLaserFromEyes(type);
         },
         [](BlockType type) { return WearableAnimationStorage::Get().GetEffect(type) != nullptr; }},
    };
    for (const auto& [needs, isSpecial, has] : rules) {
        int found = 0;
        for (int i = 1; i < blockTypeCount; i++) {
            const auto type = BlockType(i);
            if (!isSpecial(type)) continue;
            found++;
            EXPECT_TRUE(has(type)) << NameOf(type) << " needs " << needs;
        }
        EXPECT_GT(found, 0) << needs;
    }
}

TEST_F(MovingTilesTest, WornItemsAreAnimatedOnlyInTheirOwnSlots) {
    const auto& worn = WearableAnimationStorage::Get();
    int found = 0;
    for (int i = 1; i < blockTypeCount; i++)
        for (int number = 0; number < int(AnimationHotSpots::END_OF_THE_ENUM); number++) {
            const auto type = BlockType(i);
            const auto slot = AnimationHotSpots(number);
            if (!worn.ContainsBlockTypeAnimation(type, slot) && !worn.ContainsBlockTypeMeter(type, slot)) continue;
            found++;
            EXPECT_TRUE(storage->DoesAnimationHotSpotsContainHotSpot(type, slot)) << NameOf(type) << " " << number;
        }
    EXPECT_GT(found, 0);
}
