#pragma once
#include "model/world/BlockType.h"

class Session;

int WearOut(Session& session, BlockType tool);  // what a blow has cost it; 0 for what never wears out
