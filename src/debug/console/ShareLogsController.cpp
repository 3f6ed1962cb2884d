#include "debug/console/ShareLogsController.h"

#include <fstream>

#include "engine/base/Time.h"
#include "engine/data/Files.h"

namespace mapwright {

ShareLogsController::ShareLogsController(const Files& files)
    : path_(files.DataFolder() / "Cache" /
            fmt::format("Logs_{}.txt", ToLogTime(static_cast<std::int64_t>(DeviceSeconds())))) {}

std::optional<std::filesystem::path> ShareLogsController::Share() {
    std::error_code error;
    std::filesystem::create_directories(path_.parent_path(), error);
    std::ofstream file(path_, std::ios::app);
    if (file << logs_.GetLogs() << std::endl) return path_;
    Log::Error("ShareLogsController", "{} can't be written", path_.string());
    return std::nullopt;
}

}  // namespace mapwright
