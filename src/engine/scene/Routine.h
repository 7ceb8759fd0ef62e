// Work that continues over several frames, written as C++20 coroutines:
//
//     Routine Door::OpenSlowly(float seconds) {
//         PlaySound();
//         co_await Wait::Seconds(seconds);
//         Open();
//     }
//     ... StartRoutine(OpenSlowly(2));
//
// StartRoutine runs it up to its first wait. A routine must be a function, not a lambda, and takes engine objects by
// reference and everything else by value. GCC 12 miscompiles some forms: co_await must begin its statement or follow
// "=" or "co_return", without a braced object or a lambda that owns something in the same statement.
#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Object.h"

class Component;

struct RoutineHandle {
    std::uint32_t id = 0;
    explicit operator bool() const { return id != 0; }
};

namespace Wait {
enum class For { Frame, EndOfFrame, FixedStep, Seconds, RealSeconds, Other };
struct Condition {
    For what = For::Frame;
    double amount = 0;
    RoutineHandle other;
};
inline Condition NextFrame() { return {}; }
inline Condition EndOfFrame() { return {For::EndOfFrame}; }
inline Condition NextFixedStep() { return {For::FixedStep}; }
inline Condition Seconds(double seconds) { return {For::Seconds, seconds}; }
inline Condition RealSeconds(double seconds) { return {For::RealSeconds, seconds}; }
inline Condition Until(RoutineHandle other) { return {For::Other, 0, other}; }
}  // namespace Wait

struct RoutineRun;
struct RoutinePromise {
    std::coroutine_handle<> self;
    RoutinePromise* awaiting = nullptr;  // the routine that awaits this one
    RoutineRun* run = nullptr;
    std::exception_ptr error;
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }
};

struct RoutineRun {  // a started routine with those that it awaits
    RoutinePromise* top = nullptr;
    const Component* owner = nullptr;
    std::uint32_t id = 0;
    Wait::Condition wait;  // `amount` is the time to wake at
    bool running = false, dead = false;
    void Drop();
};

template <class T>
struct RoutineResult {
    std::optional<T> value;
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    T Take() { return std::move(*value); }
};
template <>
struct RoutineResult<void> {
    void return_void() {}
    void Take() {}
};

// A routine with a result, for others to await.
template <class T>
class [[nodiscard]] RoutineOf {
public:
    struct Promise;
    using Handle = std::coroutine_handle<Promise>;
    RoutineOf(RoutineOf&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    RoutineOf& operator=(RoutineOf&&) = delete;
    ~RoutineOf() {
        if (handle) handle.destroy();
    }
    Handle Release() { return std::exchange(handle, {}); }

private:
    explicit RoutineOf(Handle handle) : handle(handle) {}
    Handle handle;
};
using Routine = RoutineOf<void>;

struct RoutineSleep {  // awaiters must be trivially destructible
    RoutinePromise* promise;
    Wait::Condition condition;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept;
    void await_resume() const noexcept {}
};
template <class T>
struct RoutineNested {
    RoutinePromise* awaiting;
    typename RoutineOf<T>::Handle child;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<>) const noexcept {
        auto& promise = child.promise();
        promise.awaiting = awaiting;
        promise.run = awaiting->run;
        promise.run->top = &promise;  // the scheduler runs it next
    }
    T await_resume() const {
        struct Free {
            typename RoutineOf<T>::Handle handle;
            ~Free() { handle.destroy(); }
        } const free{child};
        if (child.promise().error) std::rethrow_exception(child.promise().error);
        return child.promise().Take();
    }
};

template <class T>
struct RoutineOf<T>::Promise : RoutinePromise, RoutineResult<T> {
    RoutineOf get_return_object() {
        const Handle handle = Handle::from_promise(*this);
        self = handle;
        return RoutineOf(handle);
    }
    RoutineSleep await_transform(Wait::Condition condition) { return {this, condition}; }
    template <class U>
    RoutineNested<U> await_transform(RoutineOf<U>&& routine) {
        return {this, routine.Release()};
    }
};

template <class A>
constexpr bool MayEnterRoutine() {
    using T = std::remove_cvref_t<A>;
    if constexpr (!requires { sizeof(T); })
        return false;  // a lambda: its captures die before the routine
    else if constexpr (std::is_reference_v<A>)
        return std::is_base_of_v<Object, T>;
    else if constexpr (std::is_same_v<T, std::string_view>)
        return false;
    else
        return std::is_trivially_destructible_v<T> || !std::is_aggregate_v<T>;
}
template <class T, class... A>
struct std::coroutine_traits<RoutineOf<T>, A...> {
    static_assert((MayEnterRoutine<A>() && ...),
                  "routine parameters: engine objects by reference, all else by value; structs need a constructor");
    using promise_type = typename RoutineOf<T>::Promise;
};

// Runs the routines of all components; the engine calls Resume at the stages that they wait for.
namespace Routines {
RoutineHandle Start(const Component* owner, Routine routine);
void Stop(RoutineHandle handle);
void StopAllOf(const Component* owner);
bool IsRunning(RoutineHandle handle);
void Resume(Wait::For stage);
int Count();
}  // namespace Routines
