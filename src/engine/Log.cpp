#include "engine/Log.h"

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
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err};
    spdlog::log(levels[static_cast<int>(level)], "{}", text);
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
