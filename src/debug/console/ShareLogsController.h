#pragma once
#include <filesystem>
#include <optional>

#include "debug/console/LogsRepository.h"

namespace mapwright {

class Files;

// Writes the log since the console was first unlocked into a file that testers can pass on.
class ShareLogsController {
public:
    explicit ShareLogsController(const Files& files);

    // Appends all lines kept to the file of this run and returns its path. If it can't be written, logs that and
    // returns nothing.
    std::optional<std::filesystem::path> Share();
    const LogsRepository& Logs() const { return logs_; }

private:
    std::filesystem::path path_;
    LogsRepository logs_;
};

}  // namespace mapwright
