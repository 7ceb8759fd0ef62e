#include "client/looks/WearableMeter.h"

#include "client/avatar/Player.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"

WearableMeter::WearableMeter(AnimatorBrindle& master, const PartSprite& item, Player& wearer)
    : master(master), item(item), wearer(&wearer) {}

bool WearableMeter::IsSeenOnOthers(BlockType blockType) { return ConfigData::IsLargeSuit(blockType); }

void WearableMeter::Play(BlockType blockType, AnimationHotSpots slot) {
    const auto* meters = WearableAnimationStorage::Get().GetMeterArray(blockType);
    record = meters ? meters->Find(slot) : nullptr;
    sortingOrderAdd = ConfigData::GetMeterSortingOrderAdd(blockType);
    MasterAnimationChanged();
    Update();
}

void WearableMeter::MasterAnimationChanged() {
    if (!record) return;
    const auto& hidden = record->doNotShowWhenAnimationIsPlaying;
    own.visible = std::find(hidden.begin(), hidden.end(), master.GetCurrentAnimation()) == hidden.end();
}

// Empty shows the first level, any fuel at all at least the second.
void WearableMeter::Update() {
    if (!record || !wearer || record->sprites.empty()) return;
    const float full = wearer->GetRocketFuelMax(), ratio = full > 0 ? wearer->GetRocketFuel() / full : 0;
    const int last = int(record->sprites.size()) - 1;
    constexpr float rounding = 1e-4f;
    const int level = std::clamp(int(std::ceil(ratio * float(last) - rounding)), 0, last);
    own.sprite = record->sprites[std::size_t(level)];
    own.place = item.place + record->myPosition;
    own.order = item.order + sortingOrderAdd;
}
