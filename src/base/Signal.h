// An event that several listeners follow. Each is bound to an owner and falls silent with it.
#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "base/Ref.h"

template <class... A>
class Signal {
public:
    Signal() = default;
    Signal(const Signal&) {}  // listeners stay with the original: they know its owner, not the copy's
    Signal& operator=(const Signal&) { return *this; }

    void Add(Object* owner, std::function<void(A...)> listener) {
        std::erase_if(listeners, [](const Listener& each) { return !each.owner; });
        listeners.push_back({owner, std::move(listener)});
    }
    void Remove(Object* owner) {
        std::erase_if(listeners, [&](const Listener& each) { return each.owner.Get() == owner; });
    }
    void Clear() { listeners.clear(); }
    bool HasListeners() const {
        return std::any_of(listeners.begin(), listeners.end(), [](const Listener& each) { return bool(each.owner); });
    }

    // Listeners may add and remove others, or themselves, while this runs.
    void Call(A... arguments) const {
        if (listeners.empty()) return;
        const std::vector<Listener> now = listeners;
        for (const Listener& each : now)
            if (each.owner) each.call(arguments...);
    }

private:
    struct Listener {
        Ref<Object> owner;
        std::function<void(A...)> call;
    };
    std::vector<Listener> listeners;
};
