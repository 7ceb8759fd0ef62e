// The screens of a world, for whoever has news for one of them:
//     if (auto* book = ShownScreen<GuestBook>()) book->Take(answer);
#pragma once
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"

// Null when nobody has opened it yet.
template <class T>
T* MadeScreen() {
    const RootUI* root = ControllerHelper::rootUI;
    return root ? root->GetUIElementOfType<T>() : nullptr;
}

// Null also when it is closed.
template <class T>
T* ShownScreen() {
    T* made = MadeScreen<T>();
    return made && made->tweenState != MenuTweenState::Hidden ? made : nullptr;
}
