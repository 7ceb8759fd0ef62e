// Shows which part of its content a view shows, and scrolls it. Hidden if there is nothing to scroll.
#pragma once
#include "engine/ui/ScrollView.h"

class Scrollbar : public TouchArea {
public:
    Ref<ScrollView> view;
    Ref<Rectangle> handle;

    void Awake() override;
    void LateUpdate() override;

private:
    void Follow(const PointerEvent& event);
};

void AddScrollbar(ScrollView* view);  // to its right
