/*
 * Queues one request for the camera's zoom level and another for its zoom value, which travels as
 * a double.
 */
#include "net/requests/SettingsRequests.h"

#include "net/requests/Message.h"

void OutgoingMessages::SendChangeCameraZoomLevelMessage(CameraZoomLevel cameraZoomLevel) {
    Message("cZL").Add("CZL", cameraZoomLevel).Queue();
}
void OutgoingMessages::SendChangeCameraZoomValueMessage(float zoomValue) {
    Message("cZva").Add("Amt", double(zoomValue)).Queue();
}
