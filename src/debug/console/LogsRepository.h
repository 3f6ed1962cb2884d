#pragma once
#include <cstdint>
#include <deque>
#include <mutex>

#include "engine/base/LogListener.h"

namespace mapwright {

struct LogData {
    std::int64_t time;  // by the device's clock, in Unix seconds
    LogLine line;
};

// Keeps the newest lines of the log, whichever thread writes them, from its creation on.
class LogsRepository {
public:
    static constexpr std::size_t MAX_CAPACITY = 100'000;

    std::string GetLogs() const;  // all of them as one text, the oldest first
    std::vector<LogData> Latest(std::size_t count) const;
    std::int64_t Count() const;  // of all lines so far, also those dropped since

private:
    void CacheLogs(const LogLine& line);

    mutable std::mutex lock_;
    std::deque<LogData> logs_;
    std::int64_t count_ = 0;
    LogListener listener_{[this](const LogLine& line) { CacheLogs(line); }};
};

// Returns the local time as "2025-03-03 14-05-09", which can be part of a file's name.
std::string ToLogTime(std::int64_t unixSeconds);

}  // namespace mapwright
