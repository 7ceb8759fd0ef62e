// While it lives, a test's own screen replaces a real one.
//     const StandIn<TrialScreen> trial{Screen::DevToolsUI};
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

template <class T>
class StandIn {
public:
    explicit StandIn(Screen screen)
        : screen(screen),
          before(Screens::Register(screen, [](Node* node) -> BaseMenuUI* { return node->AddComponent<T>(); })) {}
    ~StandIn() { Screens::Register(screen, before); }
    StandIn(const StandIn&) = delete;
    StandIn& operator=(const StandIn&) = delete;

private:
    Screen screen;
    Screens::Make before;
};
