// Shows at a view's edge where it stands in its content, and moves it. Without anything to scroll it is away.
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
