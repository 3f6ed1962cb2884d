#include "services/persistence/KeptSave.h"

#include <fmt/format.h>

#include "services/persistence/DatabaseService.h"

namespace mapwright {
namespace {

constexpr std::string_view prefix = "keptAside.";
// A fault that recurs at each start must not fill the disk, so the save with this last number is overwritten each time.
constexpr int lastNumber = 20;

}  // namespace

bool IsKeptSave(std::string_view id) { return id.starts_with(prefix); }

std::string KeepSave(DatabaseService& database, std::string_view record, std::string_view reason) {
    KeptSave save{std::string(record), std::string(reason), database.ReadAll()};
    std::erase_if(save.texts, [](auto& text) { return IsKeptSave(text.first); });
    std::string id;
    for (int number = 1; number <= lastNumber; ++number) {
        id = fmt::format("{}{}", prefix, number);
        const auto earlier = database.TryReadRaw(id);
        if (!earlier) break;
        if (auto kept = TryReadJson<KeptSave>(*earlier); kept && kept->texts == save.texts) return id;
    }
    database.Hold(id, WriteJson(save));
    return id;
}

}  // namespace mapwright
