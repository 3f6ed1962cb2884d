#include "content/workshop/UpgradeNumbers.h"

#include <algorithm>

#include "content/workshop/WriteText.h"
#include "engine/data/Files.h"

namespace mapwright {
namespace {

constexpr auto path = "tools/content/upgrade_numbers.json";

Json NameOfUpgrade(const Json& upgrade) {
    auto name = upgrade["type"].AsText().value_or("");
    if (auto goods = upgrade["resource"].AsText()) name += " " + *goods;
    return name + " " + upgrade["x"].Write();
}

}  // namespace

UpgradeNumbers::UpgradeNumbers(std::string_view level)
    : level_(level), all_(Json::Parse(ReadFile(path).value_or("{}")).value()) {}

int UpgradeNumbers::Find(const Json& upgrade) const {
    auto& known = all_[level_].GetItems();
    const auto found = std::ranges::find(known, NameOfUpgrade(upgrade));
    return found == known.end() ? 0 : static_cast<int>(found - known.begin()) + 1;
}

int UpgradeNumbers::FindOrAdd(const Json& upgrade) {
    if (const int number = Find(upgrade)) return number;
    if (!all_.Find(level_)) all_.Set(level_, Json::Array());
    all_.Find(level_)->Append(NameOfUpgrade(upgrade));
    return Find(upgrade);
}

void UpgradeNumbers::Save() const { WriteLines(path, all_.Write(JsonStyle::Indented)); }

}  // namespace mapwright
