#include "services/core/ids/ContentNames.h"

#include <fmt/format.h>

namespace mapwright::Constants::Path {
namespace {
std::string Address(std::string_view directory, std::string_view filename) {
    return fmt::format("{}/{}.json", directory, filename);
}
}  // namespace

std::string MainLevelRelativePath(std::string_view filename) { return Address(MAIN_LEVEL_DIRECTORY, filename); }
std::string CaptureTerritoriesRelativePath(std::string_view filename) {
    return Address(CAPTURE_TERRITORIES_LEVEL_DIRECTORY, filename);
}
std::string MainSoftUpgradeRelativePath(std::string_view filename) {
    return Address(MAIN_SOFT_UPGRADE_DIRECTORY, filename);
}
std::string MainGoalsRelativePath(std::string_view filename) { return Address(MAIN_GOALS_DIRECTORY, filename); }
std::string MainSectorInfoRelativePath(std::string_view filename) {
    return Address(MAIN_SECTOR_INFO_DIRECTORY, filename);
}
std::string CtSoftUpgradeRelativePath(std::string_view filename) {
    return Address(CT_SOFT_UPGRADE_DIRECTORY, filename);
}
std::string CtGoalsRelativePath(std::string_view filename) { return Address(CT_GOALS_DIRECTORY, filename); }
std::string CtSectorInfoRelativePath(std::string_view filename) { return Address(CT_SECTOR_INFO_DIRECTORY, filename); }

}  // namespace mapwright::Constants::Path
