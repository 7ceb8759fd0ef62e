// The block layer: a block's picture by its state, its collider, and the kinds that are more than a picture.
#include "config/Layers.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/WorldBlocks.h"
#include "engine/physics/Physics.h"
#include "net/client/ControllerHelper.h"
#include "world/controller/TileLooks.h"
#include "world/controller/WorldController.h"
#include "world/items/Doors.h"
#include "world/items/SmallRecords.h"
#include "world/model/World.h"
#include "world/view/GenericStorage.h"
#include "world/view/TileView.h"

namespace {
using enum BlockType;

// Pictures of two states: these show the second one while their animation is on ...
// clang-format off
constexpr BlockSet secondStateWhenOn{SmallChest, Safe, Coffin, Sargophagus, Mailbox, MirrorWardrobe, Wardrobe,
    LockSmall, LockMedium, LockLarge, LockWorld, LockGold, LockDiamond, LockClan, CheckPoint, LockPlatinum,
    LockWorldDark, GiftBox, LockWorldBattle, LockBattle, MimicCoffin, NetherGiftBox, LabGiftBox, QuantumSafe, GiantClam,
    LockWorldNoob, StorageForUntradeables, BloodyChest, SmallChestBlackGold, AlienChest, AlienPodBlue, AlienPodPurple,
    WiringTriggerSwitch, WiringTriggerButton, WiringTriggerLever, WiringTriggerPressurePad,
    WiringTriggerProximitySensor, Outhouse, CampingTent, ColaFridge, WiringTriggerButtonScifi, WiringTriggerPushButton,
    WiringTriggerGroundLeverWooden, WiringTriggerSwitchScifi, WiringTriggerPowerSwitch, WarningLight,
    WiringTriggerButtonStone, LockBattleFaction, CheckPointFactionDark, CheckPointFactionLight, DonationBox,
    LockWorldBattleFaction, WiringTriggerPressurePadSecret, DonationBoxValentines, WiringTriggerPressurePadCustom,
    TinyChest};
// ... and these while it is off.
constexpr BlockSet secondStateWhenOff{FAMFoodMachine, FAMEvolverator, BattleBarrierBasic, BattleBarrierBones,
    BattleBarrierLab, DisappearingBlock, TrapdoorWired, ColorOMat, DisappearingBlockSecret01, DisappearingBlockSecret02,
    DisappearingBlockSecret03, JetRaceForcefieldStart};
// clang-format on

// One walks in front of it.
bool IsOpenBarrier(const WorldItem& item) {
    const auto* barrier = As<IBattleBarrier>(item);
    const auto* vanishing = As<IDisappearingBlock>(item);
    return (barrier && barrier->isOpen) || (vanishing && vanishing->isOpen);
}
}  // namespace

// ShowBlock hands these to MakeNPC and leaves, and ShowBlockSprite ignores them. A type added here
// therefore no longer passes through the steps for picture, shadows and collider.
bool TileLooks::IsFigure(BlockType type) {
    constexpr BlockSet figures{BonusGrandPrize,      BlockType::TutorialBot, QuestNPC,  DailyQuestNPC,
                               BlockType::VendorNPC, BlockType::InfoNPC,     Mannequin, TutorialQuestNPC};
    return figures.Contains(type);
}

// Builds the tile anew from what the model holds now, so it serves for a placed block, a changed
// one and an emptied one alike. The model has to be up to date before the call.
void WorldController::ShowBlock(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    ControllerHelper::tileView->ClearBlock(mapPoint);
    // A fresh collider drops the shape, size and flags of the former block. SetTileCollider counts
    // on that, as it writes just the fields that differ and returns early for blocks without a
    // collider.
    Physics::Tile(mapPoint) = {};
    // A tree's look is made from its seed elsewhere, so it has to stay here. Whatever else the
    // tile holds, even nothing, takes away a tree that stood on it.
    if (type == Tree) return;
    RemoveTreeVisualization(mapPoint);
    if (type == None) return;
    if (TileLooks::IsFigure(type)) return MakeNPC(mapPoint);
    // The picture comes before the collider: SetTileCollider reads its height and offset back from
    // the tile view for blocks that one stands on.
    ShowBlockSprite(mapPoint);
    ShowShadows(mapPoint);
    SetTileCollider(mapPoint);
    ResetOpenAfterTouchDelayTime(mapPoint);
    if (type == RatingBoard) ShowRatingsAvarage(mapPoint);
    if (ConfigData::IsDisplayBlock(type)) DoDisplayBlock(mapPoint);
    if (type == ClanTotem) ChangeClanTotemVisualization(mapPoint);
    BeginTileAnimation(mapPoint);
}

void WorldController::ShowBlockSprite(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    if (type == None || type == Tree || TileLooks::IsFigure(type)) return;
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const BlockDirection direction = item ? item->blockDirection : BlockDirection::None;
    // The mover has no looks of its own here: it borrows the portal's picture and offset.
    const BlockType drawn = type == EntrancePortalMover ? EntrancePortal : type;
    GenericStorage& storage = *ControllerHelper::genericStorage;

    TilePicture picture = TileLooks::Plain(*world, mapPoint, LayerType::Block);
    // If Plain chose another picture than the type's usual one, the last branch below leaves it in
    // place. Dice and second states still replace it.
    const bool showsItsTop = picture.sprite != storage.GetBlockSprite(type);
    // A block without a record counts as on or off by the default of its type.
    const bool isOn = item ? item->isAnimationOn : ConfigData::IsNewBlockAnimationOn(type);
    const Sprite* ofState = nullptr;
    // The first match wins. A SmallChest that is on takes its second picture, and one that is off
    // falls through to the usual picture for its direction; a DisappearingBlock does the reverse.
    if (const auto* dice = As<DiceData>(item))
        ofState = storage.GetBlockSprite(type, BlockDirection::None, dice->randomDiceNumber);
    else if ((isOn ? secondStateWhenOn : secondStateWhenOff).Contains(type))
        ofState = storage.GetBlockAnotherStateSprite(type, direction);
    else if (!showsItsTop)
        ofState = storage.GetBlockSprite(drawn, direction);
    // If no picture was found for the state, the one from Plain stays.
    if (ofState) picture.sprite = ofState;
    picture.offset = storage.GetBlockSpriteOffset(drawn, direction);
    if (IsOpenBarrier(item)) picture.layer = BlockSortingLayerType::Props;
    ControllerHelper::tileView->Set(TilePart::Block, mapPoint, picture);
}

void WorldController::SetTileCollider(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    TileCollider& collider = Physics::Tile(mapPoint);
    if (!ConfigData::DoesBlockHaveCollider(type)) return;
    constexpr BlockSet roundAndDeadly{Buzzsaw, SpikeBall, AlienMine, JellyfishElectric, PufferFishTrap, JetRaceMine};
    constexpr BlockSet stoodOnAtTheBottom{EntrancePortal, EntrancePortalMover, PortalMineExit, PortalMiningEntry};
    if (ConfigData::IsBlockColliderOneWay(type)) {
        // One stands on the picture's upper edge.
        const TilePicture& picture = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
        // With an offset of -0.16 and a picture 0.32 high the line lies at 0.16. Portals count as
        // having no height, so one stands at their lower edge; so does a block without a picture.
        const float height = picture.sprite && !stoodOnAtTheBottom.Contains(type) ? picture.sprite->SizeInUnits().y : 0;
        collider.shape = TileCollider::Shape::Line;
        collider.layer = Layers::BlockOneWay;
        collider.offset.y = picture.offset.y + height;
    } else if (roundAndDeadly.Contains(type)) {
        collider.shape = TileCollider::Shape::Circle;
        collider.layer = Layers::Collectables;
        // As a trigger it reports a touch but doesn't hold anybody up.
        collider.isTrigger = true;
        collider.size.x = 0.3f;
    } else {
        collider.shape = TileCollider::Shape::Box;
        collider.isTrigger = ConfigData::IsBlockInstakill(type);
        // Being deadly goes before being a door, so a block that is both lands among the
        // collectables.
        collider.layer = std::uint8_t(collider.isTrigger            ? Layers::Collectables
                                      : ConfigData::IsAnyDoor(type) ? Layers::Doors
                                                                    : Layers::Block);
        if (collider.isTrigger) collider.size = {0.24f, 0.28f};
        // This comes after the trigger's size and overrides its height: a deadly hatch ends up
        // 0.24 wide and 0.04 high.
        if (ConfigData::IsBlockHatch(type)) collider.size.y = 0.04f;
    }
    // These checks come last, when shape, layer and size are already in place.
    if (ConfigData::IsAnyDoor(type)) CheckDoorCollider(mapPoint);
    CheckBattleBarrierCollider(mapPoint, false);
    CheckDisappearingBlockCollider(mapPoint, false);
}
