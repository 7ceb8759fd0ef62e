// Each scene's first object: it reads the device's settings, makes the long-lived objects that are missing, and fills
// ControllerHelper, before the scene's other objects start.
#pragma once
#include "base/Entry.h"
#include "base/Time.h"
#include "engine/scene/Node.h"

class Updater : public Component {
public:
    void Awake() override;
    void OnPause(bool paused) override;

private:
    DateTime pauseStartTime;
};

// An object that outlives all scenes, and is found by its tag. It is registered next to its class:
//     const KeptObject ENTRY{"AudioManager", [](Node& node) { node.AddComponent<AudioManager>(); }};
struct KeptObject {
    KeptObject(const char* tag, void (*build)(Node& node));
};
