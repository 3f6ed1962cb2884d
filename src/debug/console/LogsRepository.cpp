#include "debug/console/LogsRepository.h"

#include <fmt/chrono.h>

#include "engine/base/Time.h"

namespace mapwright {

void LogsRepository::CacheLogs(const LogLine& line) {
    std::lock_guard guard(lock_);
    if (logs_.size() >= MAX_CAPACITY) logs_.pop_front();
    logs_.push_back({static_cast<std::int64_t>(DeviceSeconds()), line});
    ++count_;
}

std::string LogsRepository::GetLogs() const {
    constexpr std::string_view types[] = {"Log", "Warning", "Error"};
    std::string text;
    std::lock_guard guard(lock_);
    for (auto& [time, line] : logs_)
        text += fmt::format("[{}] {}: {}\n\n{:->20}\n", ToLogTime(time), types[static_cast<int>(line.level)], line.text,
                            "");
    return text;
}

std::vector<LogData> LogsRepository::Latest(std::size_t count) const {
    std::lock_guard guard(lock_);
    return {logs_.end() - static_cast<std::ptrdiff_t>(std::min(count, logs_.size())), logs_.end()};
}

std::int64_t LogsRepository::Count() const {
    std::lock_guard guard(lock_);
    return count_;
}

std::string ToLogTime(std::int64_t unixSeconds) {
    const std::time_t moment = unixSeconds;
    std::tm local{};
    localtime_r(&moment, &local);
    return fmt::format("{:%Y-%m-%d %H-%M-%S}", local);
}

}  // namespace mapwright
