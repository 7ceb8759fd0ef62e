#include "engine/scene/Routine.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/scene/Clock.h"

namespace {
std::vector<std::unique_ptr<RoutineRun>> runs;
std::uint32_t lastId = 0;

void Step(RoutineRun& run) {
    run.running = true;
    for (;;) {
        RoutinePromise* promise = run.top;
        promise->self.resume();
        if (run.dead) break;
        if (run.top != promise) continue;  // it awaits a nested routine: run that now
        if (!promise->self.done()) {
            run.running = false;
            return;
        }
        if (!promise->awaiting) {  // the outermost one has ended
            if (promise->error) LogException("running a routine", promise->error);
            run.dead = true;
            break;
        }
        run.top = promise->awaiting;  // which takes the result and frees it
    }
    run.Drop();
    run.running = false;
}

void Kill(RoutineRun& run) {
    run.dead = true;
    if (!run.running) run.Drop();  // a running one is dropped when it next waits
}

bool IsDue(const RoutineRun& run, Wait::For stage) {
    if (stage != Wait::For::Frame) return run.wait.what == stage;
    switch (run.wait.what) {
        case Wait::For::Frame: return true;
        case Wait::For::Seconds: return run.wait.amount <= Clock::time;
        case Wait::For::RealSeconds: return run.wait.amount <= Clock::unscaledTime;
        case Wait::For::Other: return !Routines::IsRunning(run.wait.other);
        default: return false;
    }
}
}  // namespace

void RoutineRun::Drop() {  // innermost first, as scopes would unwind
    while (RoutinePromise* promise = top) {
        top = promise->awaiting;
        promise->self.destroy();
    }
}

void RoutineSleep::await_suspend(std::coroutine_handle<>) const noexcept {
    Wait::Condition& wait = promise->run->wait = condition;
    if (wait.what == Wait::For::Seconds) wait.amount += Clock::time;
    if (wait.what == Wait::For::RealSeconds) wait.amount += Clock::unscaledTime;
}

RoutineHandle Routines::Start(const Component* owner, Routine routine) {
    auto run = std::make_unique<RoutineRun>();
    RoutineRun& started = *run;
    started.top = &routine.Release().promise();
    started.top->run = &started;
    started.owner = owner;
    started.id = ++lastId;
    const RoutineHandle handle{started.id};
    runs.push_back(std::move(run));
    Step(started);
    return handle;
}

void Routines::Stop(RoutineHandle handle) {
    for (std::size_t i = 0; i < runs.size(); i++)
        if (runs[i]->id == handle.id) Kill(*runs[i]);
}

void Routines::StopAllOf(const Component* owner) {
    for (std::size_t i = 0; i < runs.size(); i++)
        if (runs[i]->owner == owner) Kill(*runs[i]);
}

bool Routines::IsRunning(RoutineHandle handle) {
    return std::any_of(runs.begin(), runs.end(), [&](const auto& run) { return run->id == handle.id && !run->dead; });
}

void Routines::Resume(Wait::For stage) {
    const std::size_t count = runs.size();  // those started now wait for the next time
    for (std::size_t i = 0; i < count; i++) {
        RoutineRun& run = *runs[i];
        if (!run.dead && !run.running && IsDue(run, stage)) Step(run);
    }
    std::erase_if(runs, [](const auto& run) { return run->dead && !run->running; });
}

int Routines::Count() { return int(runs.size()); }
