// A sign in the middle of the screen, over everything else, for when the server has stopped answering. NetworkClient,
// on the same node, switches it on and off.
#pragma once
#include "engine/scene/Component.h"

class ShowNetworkIssues : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Node> sign;
};
