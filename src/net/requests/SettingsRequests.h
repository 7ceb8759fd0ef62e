// Requests that let the server remember the player's settings.
#pragma once
#include <cstdint>

enum class CameraZoomLevel : std::int32_t;

namespace OutgoingMessages {
void SendChangeCameraZoomLevelMessage(CameraZoomLevel cameraZoomLevel);
void SendChangeCameraZoomValueMessage(float zoomValue);
}  // namespace OutgoingMessages
