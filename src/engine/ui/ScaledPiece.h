// A piece that takes up more room in its layout when it is scaled up. Others only look larger: a pulsing button grows
// around its pivot, and doesn't push its neighbours aside.
#pragma once
#include "engine/scene/Component.h"

class ScaledPiece : public Component {};
