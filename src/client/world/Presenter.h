// What the world model tells, passed on to the scene.
#pragma once
#include "model/world/WorldPresenter.h"

// Stands for every world of the client; it keeps nothing itself.
WorldPresenter& ScenePresenter();
