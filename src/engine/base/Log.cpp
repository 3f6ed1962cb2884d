#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <mutex>

namespace mapwright {
namespace {
std::mutex captureLock;  // the save writer logs from its own thread
Log::Capture* innermostCapture = nullptr;
}  // namespace

void Log::Write(LogLevel level, std::string_view tag, std::string_view message) {
    auto text = fmt::format("[{}] {}", tag, message);
    {
        std::lock_guard guard(captureLock);
        if (innermostCapture) {
            innermostCapture->lines_.push_back({level, std::move(text)});
            return;
        }
    }
    static const auto output = spdlog::stderr_color_mt("mapwright");  // standard output belongs to tools/drive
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
