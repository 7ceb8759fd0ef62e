// The signs over pets that tell what they need.
#pragma once
#include "engine/scene/Component.h"

class PetIconsController : public Component {
public:
    void RemoveIcon(int petId);
};
