// What takes long, as the disk does, and passwords' hashes on purpose, is done beside the server's loop, one thing
// after the other.
#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

class SlowWork {
public:
    SlowWork();
    ~SlowWork();
    SlowWork(const SlowWork&) = delete;

    // `work` knows nothing of the server, for it runs on a thread of its own. `then` is called in the loop.
    void Do(std::function<void()> work, std::function<void()> then);
    void FinishAll();  // now: the caller waits

    // --- For the server's loop ---
    int Descriptor() const { return bell; }  // can be read when something is done
    void Finish();

private:
    struct Task {
        std::function<void()> work, then;
    };
    void Run(const std::stop_token& end);

    const int bell;
    std::mutex lock;
    std::condition_variable_any newTask, taskDone;
    bool isAtWork = false;
    std::deque<Task> waiting, done;
    std::jthread thread;  // since the first task
};
