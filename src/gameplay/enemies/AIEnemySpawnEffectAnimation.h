// A mark in the dark, over the place where a hidden enemy comes out.
#pragma once
#include "engine/scene/Component.h"

class AIEnemySceneActorBase;

class AIEnemySpawnEffectAnimation : public Component {
public:
    void Activate(AIEnemySceneActorBase* enemy);
};
