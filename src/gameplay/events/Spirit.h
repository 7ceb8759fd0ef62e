// The creature of a world's event, which players chase and strike.
#pragma once
#include "engine/scene/Node.h"
#include "world/model/PositionConversions.h"
#include "world/model/WorldEnums.h"

class Spirit : public Component {
public:
    WorldRandomEventType worldRandomEventType = WorldRandomEventType::None;

    Vector2i GetCurrentMapPoint() const {
        return PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    }
};
