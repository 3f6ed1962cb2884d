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
    Any,  // stands for each of the others in a combination; no reel shows it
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

// A symbol by chance. With all of them excluded there is none, which is a broken assumption.
RoyalMachineRollCombinationType GetRandomValueExcept(std::span<const RoyalMachineRollCombinationType> excluded = {});

using RoyalMachineSymbols = std::array<RoyalMachineRollCombinationType, 3>;

struct CtRoyalMachineRollCombinationData {
    std::string combinationName;  // by which the lists of rewards ask for it
    RoyalMachineRollCombinationType firstType{}, secondType{}, thirdType{};
    RoyalMachineRollCombinationType resultType{};  // of what it pays
    std::string percentDescription;                // how likely it is, in the table's own words

    RoyalMachineSymbols Types() const { return {firstType, secondType, thirdType}; }
    // What the reels stop on: a wildcard becomes a symbol that none of them has yet, and each may stand anywhere.
    RoyalMachineSymbols GetFinalCombination() const;
    void Fields(RecordFields& field);
};

// The combinations, in the order in which players read them: Assets/Settings/RoyalMachine.json.
struct CtRoyalMachineRollSettings {
    std::vector<CtRoyalMachineRollCombinationData> combinationData;

    const CtRoyalMachineRollCombinationData* Find(std::string_view combinationName) const;
    // That of three such symbols. Empty, with a log line, when there is none.
    std::string_view GetTopCombinationName(RoyalMachineRollCombinationType type) const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
