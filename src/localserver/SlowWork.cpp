#include "localserver/SlowWork.h"

#include <sys/eventfd.h>
#include <unistd.h>

#include "base/Log.h"

SlowWork::SlowWork() : bell(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {}
SlowWork::~SlowWork() {
    thread = {};  // waits for the current task
    close(bell);
}

void SlowWork::Do(std::function<void()> work, std::function<void()> then) {
    {
        const std::lock_guard hold(lock);
        waiting.push_back({std::move(work), std::move(then)});
    }
    newTask.notify_one();
    if (!thread.joinable()) thread = std::jthread([this](const std::stop_token& end) { Run(end); });
}

void SlowWork::Run(const std::stop_token& end) {
    std::unique_lock hold(lock);
    while (newTask.wait(hold, end, [this] { return !waiting.empty(); }) && !end.stop_requested()) {
        Task task = std::move(waiting.front());
        waiting.pop_front();
        isAtWork = true;
        hold.unlock();
        try {
            task.work();
        } catch (const std::exception&) {  // `then` is still called, and finds it undone
            LogException("doing slow work");
        }
        hold.lock();
        isAtWork = false;
        done.push_back(std::move(task));
        taskDone.notify_all();
        eventfd_write(bell, 1);
    }
}

void SlowWork::FinishAll() {
    {
        std::unique_lock hold(lock);
        taskDone.wait(hold, [this] { return waiting.empty() && !isAtWork; });
    }
    Finish();
}

void SlowWork::Finish() {
    eventfd_t count;
    if (eventfd_read(bell, &count) < 0) return;
    std::deque<Task> finished;
    {
        const std::lock_guard hold(lock);
        finished.swap(done);
    }
    for (const Task& task : finished) try {
            task.then();
        } catch (const std::exception&) {
            LogException("finishing slow work");
        }
}
