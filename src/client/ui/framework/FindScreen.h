// Finds a world's screen by its class, for instance to pass on news:
//     if (auto* book = ShownScreen<GuestBook>()) book->Take(answer);
#pragma once
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"

// Null if it hasn't been opened yet.
template <class T>
T* MadeScreen() {
    const RootUI* root = ControllerHelper::rootUI;
    return root ? root->GetUIElementOfType<T>() : nullptr;
}

// Null while it is closed, too.
template <class T>
T* ShownScreen() {
    T* made = MadeScreen<T>();
    return made && made->tweenState != MenuTweenState::Hidden ? made : nullptr;
}
