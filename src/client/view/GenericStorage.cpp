#include "client/view/GenericStorage.h"

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "client/session/ControllerFinder.h"
#include "client/view/PixelPerfectCamera.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Node.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Puzzles.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"

namespace {
const ControllerFinder ENTRY{"GenericSpriteStorage", ControllerHelper::genericStorage};

using Block = SpriteStorage::BlockSpriteArray;
using Directed = SpriteStorage::DirectionSpritesArray;

constexpr int treeSteps = 5;
using PixelPerfect::worldPixelSize;

const Sprite* ElementOf(Frames list, int index) {
    return index >= 0 && std::size_t(index) < list.size() ? list[std::size_t(index)] : nullptr;
}

// The block's first usable entry for a direction; null if its plain pictures are to be used.
template <class Serves>
const Directed* EntryFor(const Block& block, BlockDirection direction, const Serves& serves) {
    if (direction == BlockDirection::None) return nullptr;
    for (const Directed& entry : block.directionSprites)
        if (entry.direction == direction && serves(entry)) return &entry;
    return nullptr;
}
const Directed* EntryFor(const Block& block, BlockDirection direction) {
    return EntryFor(block, direction, [](const Directed&) { return true; });
}

const Sprite* FrameOf(const Block* block, BlockDirection direction, int frame, SpriteList Block::*plain,
                      SpriteList Directed::*directed) {
    if (!block || frame < 0) return nullptr;
    const Directed* entry =
        EntryFor(*block, direction, [&](const Directed& each) { return std::size_t(frame) < (each.*directed).size(); });
    return ElementOf(entry ? entry->*directed : block->*plain, frame);
}

template <class Seen, class Field>
Seen FieldOf(const Block* block, BlockDirection direction, Field Block::*plain, Field Directed::*directed) {
    if (!block) return {};
    const Directed* entry = EntryFor(*block, direction);
    return entry ? entry->*directed : block->*plain;
}

// A new surface starts at the offset that the water below it has reached.
Vector2 FlowOf(const Material* material) { return material ? material->offset : Vector2{}; }

// "folder/3" is the fourth element.
SpriteList Numbered(std::string_view folder, std::string_view ending = {}) {
    SpriteList list;
    Sprites::ForEach(folder, [&](const Sprite& sprite) {
        std::string_view name = std::string_view(sprite.name).substr(folder.size());
        if (!name.ends_with(ending)) return;
        name.remove_suffix(ending.size());
        const int number = ParseInt32(name).value_or(-1);
        if (number < 0 || number > 10000) return;
        if (std::size_t(number) >= list.size()) list.resize(std::size_t(number) + 1);
        list[std::size_t(number)] = &sprite;
    });
    return list;
}
}  // namespace

struct GenericStorage::Tables {
    std::array<const Block*, std::size_t(blockTypeCount)> blocks{};
    std::array<const AnimationStorage::WearableArray*, std::size_t(blockTypeCount)> wearables{};
    std::map<FamiliarType, const Creature<FamiliarType, FamiliarAnimationNames>*> familiars;
    std::map<AIEnemyType, const Creature<AIEnemyType, AIEnemyAnimationAnimationNames>*> enemies;
    std::map<BlockType, Material> materials, alternativeMaterials;  // one for all tiles of a kind
    std::unordered_map<const Sprite*, ShadowPieces> shadows;        // by the picture that casts them
    ShadowPieces genericShadow;

    SpriteList seeds, gems, stackNumbers, ratingNumbers, totems;
    SpriteList treeTops, treeBottoms;  // five steps each
    std::map<std::pair<BlockType, WaterFallAnimationType>, SpriteList> waterfalls;

    const Block* Find(BlockType type) const { return IsBlockType(int(type)) ? blocks[std::size_t(type)] : nullptr; }

    void FillTrees() {
        for (int step = 0; step < treeSteps; step++)
            for (auto [list, name] : {std::pair(&treeTops, "top"), std::pair(&treeBottoms, "bottom")}) {
                const SpriteList ofStep = Numbered("trees/", fmt::format(".{}@{}", name, step));
                if (list->size() < ofStep.size() * treeSteps) list->resize(ofStep.size() * treeSteps);
                for (std::size_t tree = 0; tree < ofStep.size(); tree++)
                    (*list)[tree * treeSteps + std::size_t(step)] = ofStep[tree];
            }
        treeBottoms.resize(treeTops.size());  // the last ones, eggs, have no trunk
    }

    // A tree that the list lacks looks like the first one.
    static const Sprite* OfTree(Frames list, int tree, int step) {
        const bool isKnown = tree >= 0 && std::size_t(tree) < list.size() / treeSteps;
        return ElementOf(list, (isKnown ? tree : 0) * treeSteps + step);
    }

    // The shape of a picture, a quarter of a tile to the right and below, cut at the edges of tiles. Offsets are
    // relative to the tile's lower left corner, as the picture's own place is.
    const ShadowPieces& ShadowOf(const Sprite& sprite, Vector2 place) {
        const auto [found, isNew] = shadows.try_emplace(&sprite);
        ShadowPieces& pieces = found->second;
        if (!isNew) return pieces;
        Picture shape = Sprites::PictureOf(sprite);
        for (std::size_t i = 0; i < shape.rgba.size(); i += 4) {
            std::fill_n(&shape.rgba[i], 3, std::uint8_t(20));
            shape.rgba[i + 3] = std::uint8_t(shape.rgba[i + 3] * 120 / 255);
        }
        const Sprite* shadow = Sprites::Add("", shape);
        if (!shadow) return pieces;
        constexpr float tile = 32;
        const Vector2 corner = place / worldPixelSize + Vector2{tile / 4, -tile / 4};
        constexpr Vector2 tiles[] = {{0, 0}, {tile, 0}, {0, -tile}, {tile, -tile}};
        for (std::size_t i = 0; i < pieces.size(); i++) {
            const Vector2 from = tiles[i] - corner;  // this tile's part, relative to the shadow
            pieces[i].sprite = Sprites::Cut(*shadow, {from.x, from.y, tile, tile});
            pieces[i].offset = Vector2{std::max(tiles[i].x, corner.x), std::max(tiles[i].y, corner.y)} * worldPixelSize;
        }
        return pieces;
    }
};

GenericStorage::GenericStorage() = default;
GenericStorage::~GenericStorage() = default;
void GenericStorage::Awake() { ControllerHelper::genericStorage = this; }

void GenericStorage::MakeOnce() {
    if (ControllerHelper::genericStorage) return;
    Node* node = Node::Create("GenericStorage");
    node->tag = "GenericSpriteStorage";
    Scenes::Keep(node);
    node->AddComponent<SpriteStorage>()->FillFromPictures();
    node->AddComponent<AnimationStorage>()->FillFromPictures();
    node->AddComponent<FamiliarStorage>()->FillFromPictures();
    node->AddComponent<AIEnemyStorage>()->FillFromPictures();
    node->AddComponent<GenericStorage>();
}

GenericStorage::Tables& GenericStorage::Built() {
    if (tables) return *tables;
    tables = std::make_unique<Tables>();
    for (SpriteStorage* storage : node->GetComponentsInChildren<SpriteStorage>(true))
        for (const Block& block : storage->blockSprites)
            if (IsBlockType(int(block.blockType))) tables->blocks[std::size_t(block.blockType)] = &block;
    for (AnimationStorage* storage : node->GetComponentsInChildren<AnimationStorage>(true))
        for (const auto& wearable : storage->wearables)
            if (IsBlockType(int(wearable.blockType))) tables->wearables[std::size_t(wearable.blockType)] = &wearable;

    for (FamiliarStorage* storage : node->GetComponentsInChildren<FamiliarStorage>(true))
        for (const auto& familiar : storage->familiars) tables->familiars[familiar.type] = &familiar;
    for (AIEnemyStorage* storage : node->GetComponentsInChildren<AIEnemyStorage>(true))
        for (const auto& enemy : storage->aiEnemies) tables->enemies[enemy.type] = &enemy;

    constexpr Vector2 places[] = {{0.08f, 0}, {0.32f, 0}, {0.08f, -0.08f}, {0.32f, -0.08f}};
    constexpr const char* names[] = {"center", "right", "bottom", "corner"};
    for (std::size_t i = 0; i < 4; i++)
        tables->genericShadow[i] = {Sprites::Find(std::string("effects/shadow-") + names[i]), places[i]};

    tables->seeds = Numbered("seeds/");
    tables->gems = Numbered("gems/Gem");
    tables->stackNumbers = Numbered("numbers/");
    tables->ratingNumbers = Numbered("ratings/");
    tables->totems = Numbered("totems/");
    tables->FillTrees();
    return *tables;
}

// --- Blocks
const Block* GenericStorage::FindBlock(BlockType type) { return Built().Find(type); }

const Sprite* GenericStorage::GetBlockSprite(BlockType type, BlockDirection direction, int frame) {
    return FrameOf(FindBlock(type), direction, frame, &Block::sprites, &Directed::sprites);
}
Frames GenericStorage::GetBlockSprites(BlockType type, BlockDirection direction) {
    return FieldOf<Frames>(FindBlock(type), direction, &Block::sprites, &Directed::sprites);
}
const Sprite* GenericStorage::GetBlockAnotherStateSprite(BlockType type, BlockDirection direction, int frame) {
    return FrameOf(FindBlock(type), direction, frame, &Block::anotherStateSprites, &Directed::anotherStateSprites);
}
Frames GenericStorage::GetBlockAnotherStateSprites(BlockType type, BlockDirection direction) {
    return FieldOf<Frames>(FindBlock(type), direction, &Block::anotherStateSprites, &Directed::anotherStateSprites);
}
const Sprite* GenericStorage::GetBlockEffectSprite(BlockType type, BlockDirection direction, int frame) {
    return FrameOf(FindBlock(type), direction, frame, &Block::effectSprites, &Directed::effectSprites);
}
Frames GenericStorage::GetBlockEffectSprites(BlockType type, BlockDirection direction) {
    const Block* block = FindBlock(type);
    if (!block) return {};
    const Directed* entry =
        EntryFor(*block, direction, [](const Directed& each) { return !each.effectSprites.empty(); });
    return entry ? entry->effectSprites : block->effectSprites;
}
const Sprite* GenericStorage::GetBlockAlternativeSprite(BlockType type, int frame) {
    return ElementOf(GetBlockAlternativeSprites(type), frame);
}
Frames GenericStorage::GetBlockAlternativeSprites(BlockType type) {
    const Block* block = FindBlock(type);
    return block ? Frames(block->alternativeSprites) : Frames();
}
Vector2 GenericStorage::GetBlockSpriteOffset(BlockType type, BlockDirection direction) {
    return FieldOf<Vector2>(FindBlock(type), direction, &Block::blockSpriteOffset, &Directed::spritesOffset);
}
Vector2 GenericStorage::GetBlockEffectOffset(BlockType type, BlockDirection direction) {
    return FieldOf<Vector2>(FindBlock(type), direction, &Block::effectOffset, &Directed::effectOffset);
}
Vector2 GenericStorage::GetBlockLightOffset(BlockType type, BlockDirection direction) {
    return FieldOf<Vector2>(FindBlock(type), direction, &Block::lightOffset, &Directed::lightOffset);
}
const Sprite* GenericStorage::GetBlockLightSprite(BlockType type) {
    const Block* block = FindBlock(type);
    return block ? block->lightSprite : nullptr;
}
float GenericStorage::GetBlockLightScaleFactor(BlockType type) {
    if (!IsBlockType(int(type))) return 1;
    const Block* block = FindBlock(type);
    return block ? block->lightScaleFactor : 0;
}
bool GenericStorage::GetRotateEffectByDirection(BlockType type) {
    const Block* block = FindBlock(type);
    return block && block->shouldRotateEffectByDirection;
}

const SpriteStorage::AnimalAnimations* GenericStorage::GetBlockAnimalAnimations(BlockType type) {
    const Block* block = FindBlock(type);
    return block && block->animalAnimations ? &*block->animalAnimations : nullptr;
}

const Material* GenericStorage::GetSharedMaterial(BlockType type) {
    const Sprite* texture = GetBlockSprite(type);
    return texture ? &Built().materials.try_emplace(type, Material{texture, {}}).first->second : nullptr;
}
const Material* GenericStorage::GetAlternativeSharedMaterial(BlockType type) {
    const Sprite* texture = GetBlockAlternativeSprite(type);
    return texture ? &Built()
                          .alternativeMaterials.try_emplace(type, Material{texture, FlowOf(GetSharedMaterial(type))})
                          .first->second
                   : nullptr;
}
void GenericStorage::MoveMaterials(float seconds) {
    const auto move = [](float offset, float speed) { return std::fmod(offset - speed, 1.0f); };
    for (auto* materials : {&Built().materials, &Built().alternativeMaterials})
        for (auto& [type, material] : *materials)
            material.offset = {move(material.offset.x, ConfigData::GetOffsetAnimationSpeedX(type) * seconds),
                               move(material.offset.y, ConfigData::GetOffsetAnimationSpeedY(type) * seconds)};
}

const Sprite* GenericStorage::GetNewBlockSprite(BlockType type) {
    const BlockDirection direction = ConfigData::GetBlockDirection(type);
    const Sprite* lock = ConfigData::IsBlockLock(type) ? GetBlockAnotherStateSprite(type, direction) : nullptr;
    return lock ? lock : GetBlockSprite(type, direction, type == BlockType::Dice ? 2 : 0);
}

// --- Shadows
PlacedSprite GenericStorage::GetBlockShadow(ShadowPiece piece, BlockType type, BlockDirection direction,
                                            bool useAnotherState, int frame) {
    const auto index = std::size_t(piece);
    const PlacedSprite generic = Built().genericShadow[index], none{nullptr, generic.offset};
    const Block* block = FindBlock(type);
    if (!block) return none;
    const auto hasFrame = [&](const auto& record) { return frame >= 0 && std::size_t(frame) < record.shadows.size(); };
    const bool isDirected = !useAnotherState && direction != BlockDirection::None;
    if (const Directed* entry = isDirected ? EntryFor(*block, direction, hasFrame) : nullptr)
        return entry->shadows[std::size_t(frame)].pieces[index];
    if (block->useGenericShadow) return generic;
    if (block->shadows.empty()) {
        const Sprite* picture = useAnotherState ? GetBlockAnotherStateSprite(type, direction, frame) : nullptr;
        if (!picture) picture = GetBlockSprite(type, direction, frame);
        return picture ? GetShadowOfShape(piece, *picture) : none;
    }
    if (isDirected) frame = 0;  // the plain shadow doesn't move with a direction's frames
    if (!hasFrame(*block)) return none;
    const SpriteStorage::ShadowsArray& own = block->shadows[std::size_t(frame)];
    return (useAnotherState ? own.anotherState : own.pieces)[index];
}

PlacedSprite GenericStorage::GetShadowOfShape(ShadowPiece piece, const Sprite& picture) {
    return Built().ShadowOf(picture, picture.pivot * -worldPixelSize)[std::size_t(piece)];
}

// --- Items in menus
const Sprite* GenericStorage::GetSpriteForUI(InventoryKey key, BlockDirection direction) {
    switch (key.itemType) {
        case InventoryItemType::Seed: return GetSeedSprite(key.blockType, false);
        case InventoryItemType::WearableItem:
        case InventoryItemType::Weapon: return GetAnimationUISprite(key.blockType);
        case InventoryItemType::Familiar: return GetFamiliarAnimationUISprite(key.blockType);
        default:
            return key.itemType <= InventoryItemType::BlockWiring ? GetBlockUISprite(key.blockType, direction)
                                                                  : nullptr;
    }
}
const Sprite* GenericStorage::GetSpriteForCard(InventoryKey key, BlockDirection direction) {
    return GetSpriteForUI(key, direction);
}
const Sprite* GenericStorage::GetSpriteForCard(InfoNPCVisualType look) { return CardOf(BlockType::InfoNPC, int(look)); }
const Sprite* GenericStorage::GetSpriteForCard(QuestNPCVisualType look) {
    return CardOf(BlockType::QuestNPC, int(look));
}
const Sprite* GenericStorage::GetSpriteForCard(VendorNPCVisualLookType look) {
    return CardOf(BlockType::VendorNPC, int(look));
}
const Sprite* GenericStorage::CardOf(BlockType character, int look) {
    const Sprite* card = Sprites::FindOptional(fmt::format("cards/{}.{}", NameOf(character), look));
    return card ? card : GetBlockSprite(character);
}

const Sprite* GenericStorage::GetBlockUISprite(BlockType type, BlockDirection direction) {
    const Block* block = FindBlock(type);
    if (!block) return nullptr;
    const Directed* entry = EntryFor(*block, direction);
    const Sprite* icon = direction == BlockDirection::None ? block->uiSprite : entry ? entry->uiSprite : nullptr;
    return icon ? icon : GetBlockSprite(type, direction);
}

const Creature<FamiliarType, FamiliarAnimationNames>* GenericStorage::FindCreature(FamiliarType type) {
    const auto found = Built().familiars.find(type);
    return found == tables->familiars.end() ? nullptr : found->second;
}
const Creature<AIEnemyType, AIEnemyAnimationAnimationNames>* GenericStorage::FindCreature(AIEnemyType type) {
    const auto found = Built().enemies.find(type);
    return found == tables->enemies.end() ? nullptr : found->second;
}
const AnimationStorage::WearableArray* GenericStorage::FindWearable(BlockType type) {
    return IsBlockType(int(type)) ? Built().wearables[std::size_t(type)] : nullptr;
}

// Wearables and familiars may have a picture of their own for menus; otherwise their first one is used.
const Sprite* GenericStorage::GetAnimationUISprite(BlockType type) {
    const AnimationStorage::WearableArray* wearable = FindWearable(type);
    if (wearable && wearable->uiSprite) return wearable->uiSprite;
    const Sprite* item = GetBlockUISprite(type);
    return item || !wearable || wearable->animationHotSpots.empty()
               ? item
               : ElementOf(wearable->animationHotSpots[0].sprites, 0);
}
const Sprite* GenericStorage::GetFamiliarAnimationUISprite(BlockType familiar) {
    const auto* it = FindCreature(ConfigData::GetFamiliarTypeFromBlockType(familiar));
    return !it ? nullptr : it->uiSprite ? it->uiSprite : ElementOf(it->sprites, 0);
}

// --- Seeds, trees, gems and numbers
const Sprite* GenericStorage::GetSeedSprite(BlockType type, bool isThrow) {
    if (!isThrow && ConfigData::IsBlockFertilizer(type)) return GetBlockUISprite(type);
    return ElementOf(Built().seeds, ConfigData::GetBlockSeedSpriteIndex(type));
}
const Sprite* GenericStorage::GetGemSprite(GemType type) {
    return type < GemType::Gem1 || type > GemType::Gem5 ? nullptr : ElementOf(Built().gems, int(type) + 1);
}

// The lower picture stands on the ground in the tile's middle, the upper one on the lower.
PlacedSprite GenericStorage::GetTreeBot(int tree, int step) {
    const Sprite* sprite = Tables::OfTree(Built().treeBottoms, tree, step);
    return {sprite, sprite ? Vector2{-sprite->SizeInUnits().x / 2, -tileSize / 2} : Vector2{}};
}
PlacedSprite GenericStorage::GetTreeTop(int tree, int step) {
    const Sprite* sprite = Tables::OfTree(Built().treeTops, tree, step);
    if (!sprite) return {};
    const Sprite* below = GetTreeBot(tree, step).sprite;
    constexpr float hanging = 0.02f;  // how far it covers the trunk, so that no sky shows in between
    const float trunk = below ? below->SizeInUnits().y - hanging : 0;
    return {sprite, {-sprite->SizeInUnits().x / 2, -tileSize / 2 + trunk}};
}
PlacedSprite GenericStorage::GetTreeTop(BlockType type, int step) {
    return GetTreeTop(ConfigData::GetBlockTreeSpriteIndex(type), step);
}
PlacedSprite GenericStorage::GetTreeBot(BlockType type, int step) {
    return GetTreeBot(ConfigData::GetBlockTreeSpriteIndex(type), step);
}
PlacedSprite GenericStorage::GetTreeShadow(ShadowPiece piece, int tree, int step) {
    const PlacedSprite below = GetTreeBot(tree, step), standing = below.sprite ? below : GetTreeTop(tree, step);
    if (!standing.sprite) return {};
    constexpr Vector2 corner{-tileSize / 2, -tileSize / 2};
    PlacedSprite shadow = Built().ShadowOf(*standing.sprite, standing.offset - corner)[std::size_t(piece)];
    shadow.offset += corner;
    return shadow;
}
PlacedSprite GenericStorage::GetTreeShadow(ShadowPiece piece, BlockType type, int step) {
    return GetTreeShadow(piece, ConfigData::GetBlockTreeSpriteIndex(type), step);
}
// In the middle of the ripe crown.
Vector2 GenericStorage::GetTreeBlockImagePosition(int tree) {
    const PlacedSprite crown = GetTreeTop(tree, treeSteps - 1);
    return crown.sprite ? crown.offset + crown.sprite->SizeInUnits() / 2 - Vector2{0.08f, 0.08f} : Vector2{};
}
const Sprite* GenericStorage::GetBlockImageBackground(InventoryItemType type) {
    const Sprite* own = Sprites::FindOptional("badges/" + std::string(NameOf(type)));
    return own ? own : Sprites::Find("badges/Block");
}
const Sprite* GenericStorage::GetStackNumberSprite(int number) { return ElementOf(Built().stackNumbers, number); }
const Sprite* GenericStorage::GetRatingAverageNumberSprite(int number) {
    return ElementOf(Built().ratingNumbers, number);
}
const Sprite* GenericStorage::GetClanTotemLevelSprite(int level) { return ElementOf(Built().totems, level); }

Frames GenericStorage::GetWaterFallAnimationSprites(BlockType type, WaterFallAnimationType part) {
    constexpr const char* names[] = {"top", "bottom", "both"};
    if (std::size_t(part) >= std::size(names)) return {};
    const auto [found, isNew] = Built().waterfalls.try_emplace({type, part});
    if (isNew)
        for (const std::string_view kind : {NameOf(type), std::string_view("Any")})
            if (found->second.empty())
                found->second = Numbered(fmt::format("waterfalls/{}.{}@", kind, names[std::size_t(part)]));
    return found->second;
}
