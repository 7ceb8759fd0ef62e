// The engine sound of a flying mount: louder and higher while its rider steers, and audible to everybody nearby.
#pragma once
#include "client/audio/LoopingSound.h"
#include "model/world/BlockType.h"

class Player;

class MountAudioUpdater : public Component {
public:
    static void Follow(Player& rider, BlockType mount);  // called when the player may have mounted or dismounted
    void ActivateLogic(BlockType mount);                 // starts its engine
    void Deactivate();

    void Update() override;

private:
    Ref<LoopingSound> engine;
    float steering = 0;  // from 0 to 1
};
