// What every avatar consists of, from which the pool makes new ones.
#pragma once

class Node;

Node* MakeAvatar();  // inactive
