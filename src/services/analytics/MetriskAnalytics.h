// Events for the second analytics service.
#pragma once
#include <string_view>

#include "engine/scene/Component.h"

class MetriskAnalytics : public Component {
public:
    static void TrackUIInteraction(std::string_view button, std::string_view category);
    static void TrackWorldCreated();
    static void TrackPlayerSetEmail();
};
