// An event with several listeners. Each is bound to an owner, and isn't called any more once that is gone.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "base/Ref.h"

template <class... A>
class Signal {
public:
    Signal() = default;
    Signal(const Signal&) {}  // copies have no listeners, as those are bound to the original's owner
    Signal& operator=(const Signal&) { return *this; }

    void Add(Object* owner, std::function<void(A...)> listener) {
        List& own = Changeable();
        std::erase_if(own, [](const Listener& each) { return !each.owner; });
        own.push_back({owner, std::move(listener)});
    }
    void Remove(Object* owner) {
        if (listeners) std::erase_if(Changeable(), [&](const Listener& each) { return each.owner.Get() == owner; });
    }
    void Clear() { listeners.reset(); }
    bool HasListeners() const {
        return listeners &&
               std::any_of(listeners->begin(), listeners->end(), [](const Listener& each) { return bool(each.owner); });
    }

    // Listeners may add and remove others, or themselves, during the call: that changes a copy of the list.
    void Call(A... arguments) const {
        const std::shared_ptr<List> now = listeners;
        if (!now) return;
        for (const Listener& each : *now)
            if (each.owner) each.call(arguments...);
    }

    // For listeners that run only once: the list is emptied before the first one runs.
    void Fire(A... arguments) {
        const std::shared_ptr<List> now = std::exchange(listeners, nullptr);
        if (!now) return;
        for (const Listener& each : *now)
            if (each.owner) each.call(arguments...);
    }

private:
    struct Listener {
        Ref<Object> owner;
        std::function<void(A...)> call;
    };
    using List = std::vector<Listener>;
    List& Changeable() {
        if (!listeners)
            listeners = std::make_shared<List>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<List>(*listeners);
        return *listeners;
    }
    std::shared_ptr<List> listeners;
};
