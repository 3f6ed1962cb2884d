#pragma once
#include <fmt/format.h>

#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace mapwright {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

// The game's log. A line reads "[Tag] message".
class Log {
public:
    template <class... Args>
    static void Info(std::string_view tag, fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Info, tag, fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Warning(std::string_view tag, fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Warning, tag, fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    static void Error(std::string_view tag, fmt::format_string<Args...> format, Args&&... args) {
        Write(LogLevel::Error, tag, fmt::format(format, std::forward<Args>(args)...));
    }
    // Logs a caught exception as an error.
    static void Failure(std::string_view tag, const std::exception_ptr& error);
    static void Write(LogLevel level, std::string_view tag, std::string_view message);

    // While it exists, collects log lines for a test instead of printing them. If captures are nested, the innermost
    // one gets the lines.
    class Capture {
    public:
        Capture();
        ~Capture();
        Capture(const Capture&) = delete;
        Capture& operator=(const Capture&) = delete;
        std::vector<LogLine> Take();
        bool Contains(std::string_view part) const;

    private:
        friend class Log;
        std::vector<LogLine> lines_;
        Capture* outer_;
    };
};

}  // namespace mapwright
