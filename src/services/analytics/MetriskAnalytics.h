// Events for the second analytics service.
#pragma once
#include <string_view>

#include "engine/scene/Component.h"

class MetriskAnalytics : public Component {
public:
    static void TrackUIInteraction(std::string_view button, std::string_view category);
    static void TrackPopupShown(std::string_view title);
    static void TrackWorldWarp(std::string_view method);
    static void TrackWorldFavorite(std::string_view action);
    static void TrackAddGems(int amount);
    static void TrackWorldCreated();
    static void TrackPlayerSetEmail();
};
