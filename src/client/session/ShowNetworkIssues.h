// A sign in the middle of the screen, over everything else: the server has stopped answering. The network client, on
// whose node it stands, switches it on and off.
#pragma once
#include "engine/scene/Component.h"

class ShowNetworkIssues : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Node> sign;
};
