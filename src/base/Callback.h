// One stored call, bound to an owner: it does nothing once the owner is gone.
#pragma once
#include <functional>

#include "base/Ref.h"

template <class... A>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(Object* owner, std::function<void(A...)> call) : owner(owner), call(std::move(call)) {}

    explicit operator bool() const { return call && owner; }

    // The stored call may replace or clear the very field that holds it.
    void operator()(A... arguments) const {
        if (!*this) return;
        const Callback kept = *this;
        kept.call(arguments...);
    }
    // Empties the field first, for callbacks that run only once.
    void Fire(A... arguments) {
        const Callback taken = std::exchange(*this, Callback());
        if (taken) taken.call(arguments...);
    }

private:
    Ref<Object> owner;
    std::function<void(A...)> call;
};
