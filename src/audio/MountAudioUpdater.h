// The engine of a flying mount, as loud as its rider is near.
#pragma once
#include "engine/scene/Component.h"
#include "world/model/BlockType.h"

class MountAudioUpdater : public Component {
public:
    void Activate();
    void ActivateLogic(BlockType mount);  // starts its engine
    void Deactivate();
};
