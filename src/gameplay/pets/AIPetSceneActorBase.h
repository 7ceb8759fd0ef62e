// A pet as it walks through the world.
#pragma once
#include "engine/scene/Component.h"

class AIPetSceneActorBase : public Component {};
