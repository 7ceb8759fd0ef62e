// A piece that needs more room when it is scaled up. Others only look larger: who pulses grows about its pivot and
// pushes nobody about.
#pragma once
#include "engine/scene/Component.h"

class ScaledPiece : public Component {};
