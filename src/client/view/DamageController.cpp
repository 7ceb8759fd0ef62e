#include "client/view/DamageController.h"

#include "client/session/ControllerFinder.h"
#include "client/view/TileView.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/world/BlockSet.h"

namespace {
const ControllerFinder ENTRY{"DamageController", ControllerHelper::damageController};

// Characters and figures don't crack.
constexpr BlockSet unharmed{BlockType::BonusGrandPrize, BlockType::TutorialBot,     BlockType::QuestNPC,
                            BlockType::DailyQuestNPC,   BlockType::VendorNPC,       BlockType::InfoNPC,
                            BlockType::Mannequin,       BlockType::TutorialQuestNPC};

constexpr TilePart PartOf(LayerType layer) {
    switch (layer) {
        case LayerType::Background: return TilePart::Background;
        case LayerType::Water: return TilePart::Water;
        case LayerType::Wiring: return TilePart::Wiring;
        default: return TilePart::Block;
    }
}
}  // namespace

void DamageController::ShowDamage(LayerType layer, Vector2i mapPoint, BlockType type, float damage) {
    TileView* tiles = ControllerHelper::tileView;
    if (!tiles || unharmed.Contains(type)) return;
    tiles->SetCracks(PartOf(layer), mapPoint, damage > 0 ? std::min(int(damage * 4), 3) : -1);
    if (damage > 0)
        tiles->Swell(PartOf(layer), mapPoint, ConfigData::blockShakeFactor, ConfigData::throwBlockShakeTime);
}

void DamageController::HideDamage(LayerType layer, Vector2i mapPoint) {
    if (ControllerHelper::tileView) ControllerHelper::tileView->SetCracks(PartOf(layer), mapPoint, -1);
}

void DamageController::ShakeWithoutDamage(LayerType layer, Vector2i mapPoint, BlockType type) {
    if (ControllerHelper::tileView && !unharmed.Contains(type))
        ControllerHelper::tileView->Swell(PartOf(layer), mapPoint, ConfigData::blockShakeFactor,
                                          ConfigData::throwBlockShakeTime);
}
