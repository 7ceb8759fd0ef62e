#include "features/people/PerkSlot.h"

#include <cmath>
#include <numbers>

#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextManager.h"
#include "model/player/PerkData.h"

void PerkSlot::ShowIn(Node& slot) const {
    auto* icon = BaseMenuUI::FindComponent<Image>(&slot, "Icon");
    icon->sprite = isLocked ? Sprites::Find("ui/misc/LockLockedSmall") : UISpriteStorage::GetPerkSprite(perk);
    icon->node->SetLocalScale({1, 1});
    slot.rectangle->alpha = isDim ? 0.5f : 1;
    BaseMenuUI::FindGameObject(&slot, "Chosen")->SetActive(isChosen);
    BaseMenuUI::FindGameObject(&slot, "New")->SetActive(isNew);
}

void ExplainLockedSlot(const Node& slot, int index) {
    ShowOverUI::Show(slot.rectangle->OnScreen().Center(), {},
                     std::to_string(PerkData::GetLevelRequirementForSlot(index + 1)), Text("LEVEL_REQUIREMENT"));
}

void PulsePlus(Node& slot) {
    const auto wave = float(std::abs(std::sin(Clock::time * std::numbers::pi / 2)));
    const float scale = Lerp(0.7f, 1, wave);
    slot.Find("Icon")->SetLocalScale({scale, scale});
}
