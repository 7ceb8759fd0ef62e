#include "model/config/rules/PlacedItemRights.h"

#include "model/config/rules/ItemKinds.h"

bool ConfigData::ShouldHitBlockWhenBattleIsOn(BlockType type) {
    return IsBlockBreakableByAnyone(type) || ShouldNotDestroyBlockWhenBattleIsOn(type);
}

SignBubbleVisualLookType ConfigData::GetBlockSignBubbleVisualLookType(BlockType type) {
    using enum BlockType;
    using Look = SignBubbleVisualLookType;
    switch (type) {
        case HelloBot:
        case VendorNPC:
        case InfoNPC:
        case GreenParrot: return Look::Speech;
        case Gravestone:
        case TombStone:
        case Headstone:
        case CelticCross:
        case GraveSlant:
        case TombStoneMarble:
        case MessagingComputer:
        case HelloBotSkeleton: return Look::TombStone;
        case Diploma: return Look::Diploma;
        case HeartSign: return Look::Heart;
        case LoreBot:
        case LoreSign:
        case LoreBotLeft: return Look::Lore;
        default: return IsBlockButterfly(type) ? Look::Butterfly : Look::Default;
    }
}
