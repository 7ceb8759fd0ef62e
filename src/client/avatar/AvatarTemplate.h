// Builds the node that every avatar starts as, for PlayerPool.
#pragma once

class Node;

Node* MakeAvatar();  // inactive
