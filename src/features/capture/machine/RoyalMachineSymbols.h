#pragma once
#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"

namespace mapwright {

class RecordFields;

// What the reels of the royal machine show, in the order of its tables.
enum class RoyalMachineRollCombinationType {
    Coin,
    Star,
    Book,
    LegendaryCard,
    EpicCard,
    RareCard,
    UncommonCard,
    Crystal,
    Any,  // stands for any of the others in a combination; no reel shows it
};
constexpr auto NamesOf(RoyalMachineRollCombinationType) {
    using enum RoyalMachineRollCombinationType;
    return EnumNames<RoyalMachineRollCombinationType>({{Coin, "Coin"},
                                                       {Star, "Star"},
                                                       {Book, "Book"},
                                                       {LegendaryCard, "Legendary card"},
                                                       {EpicCard, "Epic card"},
                                                       {RareCard, "Rare card"},
                                                       {UncommonCard, "Uncommon card"},
                                                       {Crystal, "Crystal"},
                                                       {Any, "Any"}});
}

// A random symbol that is not excluded. Throws if all of them are.
RoyalMachineRollCombinationType GetRandomValueExcept(std::span<const RoyalMachineRollCombinationType> excluded = {});

using RoyalMachineSymbols = std::array<RoyalMachineRollCombinationType, 3>;

struct CtRoyalMachineRollCombinationData {
    std::string combinationName;  // which the lists of rewards refer to
    RoyalMachineRollCombinationType firstType{}, secondType{}, thirdType{};
    RoyalMachineRollCombinationType resultType{};  // the symbol for what it pays
    std::string percentDescription;                // how likely it is, in the table's own words

    RoyalMachineSymbols Types() const { return {firstType, secondType, thirdType}; }
    // The symbols that the reels stop on, in random order. A wildcard becomes a random one that isn't among them yet.
    RoyalMachineSymbols GetFinalCombination() const;
    void Fields(RecordFields& field);
};

// The combinations, in the order in which players read them: Assets/Settings/RoyalMachine.json.
struct CtRoyalMachineRollSettings {
    std::vector<CtRoyalMachineRollCombinationData> combinationData;

    const CtRoyalMachineRollCombinationData* Find(std::string_view combinationName) const;
    // The name of the combination of three such symbols. Empty, with a log line, if there is none.
    std::string_view GetTopCombinationName(RoyalMachineRollCombinationType type) const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
