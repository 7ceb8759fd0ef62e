// The mark beside a field of a form: its child "Positive" for a valid entry, "Negative" for another, or neither.
#pragma once
#include "engine/scene/Node.h"

class MainMenuIndicator : public Component {
public:
    void SetAsEmpty() { Show(false, false); }
    void Awake() override { SetAsEmpty(); }

private:
    void Show(bool positive, bool negative) {
        if (Node* mark = node->Find("Positive")) mark->SetActive(positive);
        if (Node* mark = node->Find("Negative")) mark->SetActive(negative);
    }
};
