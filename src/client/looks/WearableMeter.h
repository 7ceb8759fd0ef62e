// Shows on a worn item how much fuel its wearer's rocket has.
#pragma once
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/WearableAnimationStorage.h"

class WearableMeter {
public:
    WearableMeter(AnimatorBrindle& master, const PartSprite& item, Player& wearer);
    static bool IsSeenOnOthers(BlockType blockType);

    void Play(BlockType blockType, AnimationHotSpots slot);
    void MasterAnimationChanged();
    void Update();
    const PartSprite& Picture() const { return own; }

private:
    AnimatorBrindle& master;
    const PartSprite& item;
    Ref<Player> wearer;
    PartSprite own;
    int sortingOrderAdd = 1;
    const WearableAnimationStorage::MeterHotSpotsArray* record = nullptr;
};
