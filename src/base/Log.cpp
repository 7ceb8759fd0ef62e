#include "base/Log.h"

#include <chrono>
#include <cstdio>
#include <deque>
#include <mutex>

namespace {
std::recursive_mutex logMutex;
std::deque<std::string> errors;
int errorCount = 0;
std::function<void(LogLevel, const std::string&)> logListener;

double SecondsSinceStart() {
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// With the date, as a server may run for months.
std::string Now() {
    const auto now = std::chrono::system_clock::now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[32];
    std::strftime(text, sizeof text, "%F %T", &local);
    return fmt::format("{}.{:03}", text, now.time_since_epoch() / std::chrono::milliseconds(1) % 1000);
}

// Limits the lines of each level: clients, or a damaged file, could make a server log without end, perhaps onto the
// disk that holds its data.
bool HasRoomForMore(LogLevel level) {
    constexpr double most = 1000, aSecond = 1;
    static struct { double left = most, last = 0; } levels[3];
    auto& [left, last] = levels[int(level)];
    const double now = SecondsSinceStart();
    left = std::min(most, left + (now - std::exchange(last, now)) * aSecond);
    return left >= 1 && left-- > 0;
}
}  // namespace

// A line may quote what others have sent, so it is cut to a readable length, and its line breaks become spaces.
void WriteLog(LogLevel level, const std::string& text) {
    constexpr std::size_t longest = 2000;
    std::string line = text.substr(0, longest);
    if (text.size() > longest) line += "...";
    std::ranges::replace_if(
        line, [](unsigned char letter) { return letter < ' ' && letter != '\t'; }, ' ');
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    const std::scoped_lock lock(logMutex);
    static int leftOut = 0;
    if (!HasRoomForMore(level)) {
        leftOut++;
    } else {
        const std::string now = Now();
        if (leftOut > 0)
            std::fprintf(stderr, "%s %d lines are left out here\n", now.c_str(), std::exchange(leftOut, 0));
        std::fprintf(stderr, "%s %s%s\n", now.c_str(), names[int(level)], line.c_str());
    }
    if (level == LogLevel::Error) {
        errorCount++;
        errors.push_back(line);
        if (errors.size() > 100) errors.pop_front();
    }
    if (logListener) logListener(level, line);
}

void LogException(const std::string& doing, std::exception_ptr error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const std::exception& caught) {
        LogError("{}: {}", doing, caught.what());
    } catch (...) {
        LogError("{}: an unknown exception", doing);
    }
}

std::vector<std::string> LoggedErrors() {
    const std::scoped_lock lock(logMutex);
    return {errors.begin(), errors.end()};
}

int LoggedErrorCount() {
    const std::scoped_lock lock(logMutex);
    return errorCount;
}

void ListenToLog(std::function<void(LogLevel, const std::string&)> listener) {
    const std::scoped_lock lock(logMutex);
    logListener = std::move(listener);
}
