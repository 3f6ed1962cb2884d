#pragma once
#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"

namespace mapwright {

class RecordFields;

// The symbols on the reels of the royal machine.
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
    std::string combinationName;  // used by the lists of rewards
    RoyalMachineRollCombinationType firstType{}, secondType{}, thirdType{};
    RoyalMachineRollCombinationType resultType{};  // the symbol for what it pays
    std::string percentDescription;                // how likely it is, in the table's own words

    RoyalMachineSymbols Types() const { return {firstType, secondType, thirdType}; }
    // The symbols that the reels stop on, in random order. A wildcard becomes a random symbol that isn't among them
    // yet.
    RoyalMachineSymbols GetFinalCombination() const;
    void Fields(RecordFields& field);
};

// The combinations, in the order in which players read them: Assets/Settings/RoyalMachine.json.
struct CtRoyalMachineRollSettings {
    std::vector<CtRoyalMachineRollCombinationData> combinationData;

    const CtRoyalMachineRollCombinationData* Find(std::string_view combinationName) const;
    // Returns the name of the combination of three symbols of this type. If there is none, logs that and returns an
    // empty name.
    std::string_view GetTopCombinationName(RoyalMachineRollCombinationType type) const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
