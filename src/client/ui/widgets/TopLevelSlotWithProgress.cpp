#include "client/ui/widgets/TopLevelSlotWithProgress.h"

#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Progressbar.h"

namespace {
const LayoutWord ENTRY{"progress-slot",
                       [](Node& piece, const Words&) { piece.GetOrAddComponent<TopLevelSlotWithProgress>(); }};
}

void TopLevelSlotWithProgress::UpdateItem(const SlotScales& scales, InventoryKey key, bool showPlusIcon) {
    itemType = key;
    Slot().UpdateItem(scales, key, 0);
    BaseMenuUI::FindComponent<Image>(node, "Item/Button")->sprite = UISpriteStorage::GetEmptySlotGraphic();
    BaseMenuUI::FindGameObject(node, "Item/UsageSymbol")->SetActive(false);
    node->rectangle->SetSize(Slot().node->rectangle->Size());
    BaseMenuUI::FindGameObject(node, "PlusIcon")->SetActive(showPlusIcon);
    Node* progress = BaseMenuUI::FindGameObject(node, "Progress");
    const float scale = scales.side / progress->rectangle->Width();  // as wide as the slot
    progress->SetLocalScale({scale, scale});
}

void TopLevelSlotWithProgress::SetProgress(float value, bool useColoring, Color color) {
    auto* progress = BaseMenuUI::FindComponent<Progressbar>(node, "Progress");
    progress->node->SetActive(true);
    progress->SetProgress(value);
    progress->GetComponent<Image>()->SetSprite(useColoring ? "ui/bar-grey" : "ui/bar");
    progress->barImage->SetSprite(useColoring ? "ui/bar-fill-white" : "ui/bar-fill");
    progress->barImage->color = color;
}

void TopLevelSlotWithProgress::HideProgress() { BaseMenuUI::FindGameObject(node, "Progress")->SetActive(false); }
