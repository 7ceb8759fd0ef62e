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

// Logs a caught exception with what was being done when it rose.
void LogException(const std::string& doing, std::exception_ptr error = std::current_exception());

// Everything logged since the program's start at level Error, newest last, at most the last hundred.
std::vector<std::string> LoggedErrors();
int LoggedErrorCount();

// Tests and the script player listen in; an empty function ends that.
void ListenToLog(std::function<void(LogLevel, const std::string&)> listener);
