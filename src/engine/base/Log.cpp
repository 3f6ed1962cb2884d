#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <mutex>

#include "engine/base/LogListener.h"

namespace mapwright {
namespace {
std::mutex captureLock;  // the save writer logs from its own thread
Log::Capture* innermostCapture = nullptr;
std::vector<const LogListener*> listeners;
}  // namespace

void Log::Write(LogLevel level, std::string_view tag, std::string_view message) {
    auto text = fmt::format("[{}] {}", tag, message);
    {
        std::lock_guard guard(captureLock);
        for (auto* listener : listeners) listener->hear_({level, text});
        if (innermostCapture) {
            innermostCapture->lines_.push_back({level, std::move(text)});
            return;
        }
    }
    static const auto output = spdlog::stderr_color_mt("mapwright");  // tools/drive uses standard output
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err};
    output->log(levels[static_cast<int>(level)], "{}", text);
}

void Log::Failure(std::string_view tag, const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) { Error(tag, "{}", exception.what()); } catch (...) {
        Error(tag, "Something was thrown that is no exception");
    }
}

LogListener::LogListener(std::function<void(const LogLine&)> hear) : hear_(std::move(hear)) {
    std::lock_guard guard(captureLock);
    listeners.push_back(this);
}

LogListener::~LogListener() {
    std::lock_guard guard(captureLock);
    std::erase(listeners, this);
}

Log::Capture::Capture() {
    std::lock_guard guard(captureLock);
    outer_ = std::exchange(innermostCapture, this);
}

Log::Capture::~Capture() {
    std::lock_guard guard(captureLock);
    innermostCapture = outer_;
}

std::vector<LogLine> Log::Capture::Take() {
    std::lock_guard guard(captureLock);
    return std::exchange(lines_, {});
}

bool Log::Capture::Contains(std::string_view part) const {
    std::lock_guard guard(captureLock);
    return std::ranges::any_of(lines_, [&](const LogLine& line) { return line.text.find(part) != std::string::npos; });
}

}  // namespace mapwright
