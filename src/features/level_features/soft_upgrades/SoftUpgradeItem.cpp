#include "features/level_features/soft_upgrades/SoftUpgradeItem.h"

#include <set>

#include "engine/data/AuthoredFile.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {
namespace {

constexpr std::string_view reader = "LevelUpgrades";
using Items = std::vector<SoftUpgradeItem>;

Items ReadOwn(const Files& files, const std::string& address) {
    std::string error = "there is no such file";
    if (auto text = files.TryRead(address))
        if (auto items = ReadLoggingSlips<Items>(*text, address, reader, error)) return *std::move(items);
    Log::Error(reader, "LevelUpgradeItem not find {}: {}", address, error);
    return {};
}

bool CanBeSold(const SoftUpgradeItem& item) {
    auto areUsable = [](auto& stages) { return !stages.values.empty() && std::ranges::min(stages.values) >= 0; };
    return !NameOf(item.type).empty() && areUsable(item.amounts) && areUsable(item.prices);
}

}  // namespace

bool SoftUpgradeItem::CostsCrystals() const { return Constants::UserResource::IsCrystal(currencyId); }

void SoftUpgradeItem::Fields(RecordFields& field) {
    field.LeaveOut(currentStage);
    field("id", id);
    field("type", type);
    field("resource", resourceId);
    field("x", amounts);
    field("price", prices);
    field("currencyGuid", currencyId);
}

SoftUpgradeCatalogue SoftUpgradeCatalogue::Load(const Source& source, const Files& files) {
    auto read = TryReadLevelEntry<Items>(source.tuned, source.levelName, "The tuned upgrades", reader);
    if (!read) read = ReadOwn(files, source.address);

    SoftUpgradeCatalogue catalogue;
    std::set<std::int32_t> ids;
    for (auto& item : *read) {
        if (!CanBeSold(item) || !ids.insert(item.id).second) {
            Log::Warning(reader, "Upgrade {} needs an id of its own, a type, a bonus and a price", item.id);
            continue;
        }
        if (item.currencyId.Empty()) item.currencyId = source.currency;
        if (!item.CostsCrystals())
            for (auto& price : item.prices.values)
                price = RoundHalfEven(source.priceIncrement * static_cast<float>(price));
        catalogue.items.push_back(std::move(item));
    }
    return catalogue;
}

}  // namespace mapwright
