// Passes the world model's events on to the scene.
#pragma once
#include "model/world/WorldPresenter.h"

// Shared by all worlds of the client, as it has no state.
WorldPresenter& ScenePresenter();
