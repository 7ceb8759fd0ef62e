#pragma once
#include "model/world/BlockType.h"

class Session;

int WearOut(Session& session, BlockType tool);  // the durability that a blow has cost; 0 for tools that don't wear out
