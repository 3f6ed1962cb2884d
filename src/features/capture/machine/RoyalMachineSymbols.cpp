#include "features/capture/machine/RoyalMachineSymbols.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Record.h"
#include "services/query/Query.h"

namespace mapwright {

RoyalMachineRollCombinationType GetRandomValueExcept(std::span<const RoyalMachineRollCombinationType> excluded) {
    std::vector<RoyalMachineRollCombinationType> choice;
    for (auto& [type, name] : NamesOf(RoyalMachineRollCombinationType{}))
        if (type != RoyalMachineRollCombinationType::Any && std::ranges::count(excluded, type) == 0)
            choice.push_back(type);
    if (choice.empty()) throw std::invalid_argument("No values available to choose from after exclusions.");
    return Random::Pick(choice);
}

RoyalMachineSymbols CtRoyalMachineRollCombinationData::GetFinalCombination() const {
    using enum RoyalMachineRollCombinationType;
    RoyalMachineSymbols symbols = Types();
    for (auto& symbol : symbols)
        if (symbol == Any) symbol = GetRandomValueExcept(symbols);
    std::ranges::shuffle(symbols, Random::Generator());
    return symbols;
}

void CtRoyalMachineRollCombinationData::Fields(RecordFields& field) {
    field("combinationName", combinationName);
    field("firstType", firstType);
    field("secondType", secondType);
    field("thirdType", thirdType);
    field("resultType", resultType);
    field("percentDescription", percentDescription);
}

const CtRoyalMachineRollCombinationData* CtRoyalMachineRollSettings::Find(std::string_view combinationName) const {
    return From(combinationData).FirstOrDefault([=](auto& entry) { return entry.combinationName == combinationName; });
}

std::string_view CtRoyalMachineRollSettings::GetTopCombinationName(RoyalMachineRollCombinationType type) const {
    auto* top = From(combinationData).FirstOrDefault([=](auto& entry) {
        return entry.Types() == RoyalMachineSymbols{type, type, type};
    });
    if (top) return top->combinationName;
    Log::Error("CtRoyalMachineRollSettings", "Combination {} Name Not Found", NameOf(type));
    return {};
}

void CtRoyalMachineRollSettings::Fields(RecordFields& field) { field("combinationData", combinationData); }

}  // namespace mapwright
