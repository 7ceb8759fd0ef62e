// Adds a controller to the search of ControllerHelper::Init, from the source of its class:
//     const ControllerFinder ENTRY{"WorldController", ControllerHelper::worldController};
#pragma once
#include "base/Entry.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Scene.h"

namespace ControllerSearch {
void Register(const char* tag, void* reference, void (*find)(const char* tag, void* reference));
}

template <class T>
struct ControllerFinder {
    ControllerFinder(const char* tag, Ref<T>& reference) {
        ControllerSearch::Register(tag, &reference, [](const char* wanted, void* into) {
            Node* node = Scenes::FindByTag(wanted);
            if (T* found = node ? node->GetComponent<T>() : nullptr) *static_cast<Ref<T>*>(into) = found;
        });
    }
};
