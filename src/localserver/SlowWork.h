// Runs slow tasks outside the server's loop, one after the other: disk access, and password hashing.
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

    // `work` must not touch the server, as it runs on another thread. `then` is called in the loop.
    void Do(std::function<void()> work, std::function<void()> then);
    void FinishAll();  // blocks until all tasks are done

    // --- For the server's loop ---
    int Descriptor() const { return bell; }  // readable when a task is done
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
    std::jthread thread;  // started with the first task
};
