// The program's log: plain lines at three levels. Safe from any thread.
#pragma once
#include <exception>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <vector>

enum class LogLevel { Information, Warning, Error };

void WriteLog(LogLevel level, const std::string& line);

template <class... A>
void LogInfo(fmt::format_string<A...> format, A&&... arguments) {
    WriteLog(LogLevel::Information, fmt::format(format, std::forward<A>(arguments)...));
}
template <class... A>
void LogWarning(fmt::format_string<A...> format, A&&... arguments) {
    WriteLog(LogLevel::Warning, fmt::format(format, std::forward<A>(arguments)...));
}
template <class... A>
void LogError(fmt::format_string<A...> format, A&&... arguments) {
    WriteLog(LogLevel::Error, fmt::format(format, std::forward<A>(arguments)...));
}

// Logs a caught exception, after what the program was doing when it was thrown.
void LogException(const std::string& doing, std::exception_ptr error = std::current_exception());

// The last hundred lines logged at level Error, newest last.
std::vector<std::string> LoggedErrors();
int LoggedErrorCount();

// For tests and the script player. An empty function ends it.
void ListenToLog(std::function<void(LogLevel, const std::string&)> listener);
