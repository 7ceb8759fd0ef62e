// The pictures of every block, item, tree, familiar and enemy, by type. A lookup never fails: what is missing, out of
// range or unknown has no picture, no frames and no offset, and the caller shows nothing.
//
// SpriteStorage.h tells how the pictures of blocks are named. The others are
//     seeds/3, trees/2.top@4, trees/2.bottom@4   by the numbers in the blocks table; a tree has five steps, 0 to 4
//     gems/Gem1                                   by kind
//     badges/Seed                                 behind the fruit on a tree, by the kind of item
//     numbers/7, ratings/7                        digits: how many items, and how well a world is liked
//     waterfalls/Any.top@0                        the foam of falling water; also bottom and both, and BloodFall.top
//                                                 where one kind has its own
//     cards/InfoNPC.2                             a character in one of its looks; also QuestNPC and VendorNPC
//     totems/5                                    a clan's totem by its level
#pragma once
#include <memory>
#include <span>

#include "client/view/AnimationStorage.h"
#include "client/view/CreatureStorage.h"
#include "client/view/SpriteStorage.h"
#include "model/config/ItemTypes.h"

enum class Gender : std::int32_t;
enum class InfoNPCVisualType : std::int32_t;
enum class QuestNPCVisualType : std::int32_t;
enum class VendorNPCVisualLookType : std::int32_t;
struct InventoryKey;

using Frames = std::span<const Sprite* const>;

class GenericStorage : public Component {
public:
    static void MakeOnce();  // creates the only one, unless it exists; it survives every scene

    GenericStorage();
    GenericStorage(const GenericStorage&) = delete;
    ~GenericStorage() override;
    void Awake() override;

    // --- Blocks. A placed direction that has no pictures of its own shows the block's plain ones.
    const Sprite* GetBlockSprite(BlockType type, BlockDirection direction = {}, int frame = 0);
    Frames GetBlockSprites(BlockType type, BlockDirection direction = {});
    const Sprite* GetBlockAnotherStateSprite(BlockType type, BlockDirection direction = {}, int frame = 0);
    Frames GetBlockAnotherStateSprites(BlockType type, BlockDirection direction = {});
    const Sprite* GetBlockEffectSprite(BlockType type, BlockDirection direction = {}, int frame = 0);
    Frames GetBlockEffectSprites(BlockType type, BlockDirection direction = {});
    const Sprite* GetBlockAlternativeSprite(BlockType type, int frame = 0);  // under open sky
    Frames GetBlockAlternativeSprites(BlockType type);
    Vector2 GetBlockSpriteOffset(BlockType type, BlockDirection direction = {});
    Vector2 GetBlockEffectOffset(BlockType type, BlockDirection direction = {});
    Vector2 GetBlockLightOffset(BlockType type, BlockDirection direction = {});
    const Sprite* GetBlockLightSprite(BlockType type);
    float GetBlockLightScaleFactor(BlockType type);
    bool GetRotateEffectByDirection(BlockType type);
    const SpriteStorage::AnimalAnimations* GetBlockAnimalAnimations(BlockType type);
    const Material* GetSharedMaterial(BlockType type);  // of a block whose surface flows
    const Material* GetAlternativeSharedMaterial(BlockType type);
    void MoveMaterials(float seconds);  // as fast as the blocks table says
    // As the block flies to its tile and waits there: a dice shows its three, a lock its closed state.
    const Sprite* GetNewBlockSprite(BlockType type);

    // --- Block shadows: the common one of a whole tile, those that the block's record holds, or its picture's shape
    PlacedSprite GetBlockShadow(ShadowPiece piece, BlockType type, BlockDirection direction, bool useAnotherState,
                                int frame = 0);
    PlacedSprite GetShadowOfShape(ShadowPiece piece, const Sprite& picture);

    // --- Items in menus
    const Sprite* GetSpriteForUI(InventoryKey key, BlockDirection direction = {});
    const Sprite* GetSpriteForUI(AIEnemyType type) { return GetAIEnemyUISprite(type); }
    const Sprite* GetBlockUISprite(BlockType type, BlockDirection direction = {});
    const Sprite* GetAnimationUISprite(BlockType type);
    const Sprite* GetFamiliarAnimationUISprite(BlockType familiar);
    const Sprite* GetAIEnemyUISprite(AIEnemyType type);
    const Sprite* GetSpriteForCard(InventoryKey key, BlockDirection direction = {});
    const Sprite* GetSpriteForCard(AIEnemyType type) { return GetAIEnemyUISprite(type); }
    const Sprite* GetSpriteForCard(InfoNPCVisualType look);
    const Sprite* GetSpriteForCard(QuestNPCVisualType look);
    const Sprite* GetSpriteForCard(VendorNPCVisualLookType look);

    // --- Seeds, trees, gems and numbers. A tree has five steps, 0 to 4; its index is that of the blocks table.
    const Sprite* GetSeedSprite(BlockType type, bool isThrow);
    const Sprite* GetGemSprite(GemType type);
    PlacedSprite GetTreeTop(BlockType type, int step);
    PlacedSprite GetTreeTop(int tree, int step);
    PlacedSprite GetTreeBot(BlockType type, int step);
    PlacedSprite GetTreeBot(int tree, int step);
    PlacedSprite GetTreeShadow(ShadowPiece piece, BlockType type, int step);
    PlacedSprite GetTreeShadow(ShadowPiece piece, int tree, int step);
    Vector2 GetTreeBlockImagePosition(int tree);
    const Sprite* GetBlockImageBackground(InventoryItemType type);
    const Sprite* GetStackNumberSprite(int number);
    const Sprite* GetRatingAverageNumberSprite(int number);
    Frames GetWaterFallAnimationSprites(BlockType type, WaterFallAnimationType part);
    const Sprite* GetClanTotemLevelSprite(int level);

    // --- Wearables, for one slot of an avatar
    const Sprite* GetAnimationSprite(Gender gender, BlockType type, AnimationHotSpots slot, AnimationNames animation,
                                     int frame, bool useAlternative);
    std::span<const AnimationHotSpots> GetAnimationHotSpots(BlockType type);
    bool DoesAnimationHotSpotsContainHotSpot(BlockType type, AnimationHotSpots slot);

    // --- Familiars and enemies: their pictures and animations
    const FamiliarLooks& GetFamiliar(FamiliarType type);
    const AIEnemyLooks& GetAIEnemy(AIEnemyType type);

private:
    struct Tables;
    Tables& Built();  // from the storages on its node, at the first lookup
    const AnimationStorage::WearableArray* FindWearable(BlockType type);
    const Creature<FamiliarType, FamiliarAnimationNames>* FindCreature(FamiliarType type);
    const Creature<AIEnemyType, AIEnemyAnimationAnimationNames>* FindCreature(AIEnemyType type);
    const SpriteStorage::BlockSpriteArray* FindBlock(BlockType type);
    const Sprite* CardOf(BlockType character, int look);
    std::unique_ptr<Tables> tables;
};
