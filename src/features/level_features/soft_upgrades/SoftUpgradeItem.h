#pragma once
#include <vector>

#include "engine/data/Record.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class Files;

enum class UpgradeType {
    TradeBonusAll,
    TradeBonusResource,
    MapCoin,
    Investor,
    GeneratorSpeed,
    WarehouseTransferSpeed,
    ShipCapacityIncrease,
    RailwayCapacityIncrease,
};
constexpr auto NamesOf(UpgradeType) {
    using enum UpgradeType;
    return EnumNames<UpgradeType>({{TradeBonusAll, "TradeBonusAll"},
                                   {TradeBonusResource, "TradeBonusResource"},
                                   {MapCoin, "MapCoin"},
                                   {Investor, "Investor"},
                                   {GeneratorSpeed, "GeneratorSpeed"},
                                   {WarehouseTransferSpeed, "WarehouseTransferSpeed"},
                                   {ShipCapacityIncrease, "ShipCapacityIncrease"},
                                   {RailwayCapacityIncrease, "RailwayCapacityIncrease"}});
}

// A number for each stage of an upgrade. If there is only one stage, the number is written without brackets.
template <class Number>
struct PerStage {
    std::vector<Number> values;

    // Beyond the last stage, returns the last number.
    Number At(int index) const { return values[std::min<std::size_t>(index, values.size() - 1)]; }

    void Fields(RecordFields& field) {
        Json given;
        if (field.Reading()) field(given);
        const bool isPlain = field.Reading() ? !given.IsArray() : values.size() == 1;
        if (!isPlain) return field(values);
        values.resize(1);
        field(values.front());
    }
};

// One upgrade of a level: {"id": 1, "type": "GeneratorSpeed", "resource": "resource_fish", "x": 5, "price": 90}.
struct SoftUpgradeItem {
    std::int32_t id = 0;  // saves refer to it
    UpgradeType type = UpgradeType::TradeBonusAll;
    ResourceId resourceId;           // empty for types that concern no resource
    ResourceId currencyId;           // if a file leaves it out, the map's usual one
    PerStage<std::int32_t> amounts;  // the whole bonus at each stage, in percent
    PerStage<Amount> prices;
    int currentStage = 0;  // how many are bought

    int MaxStage() const { return static_cast<int>(amounts.values.size()); }
    bool IsBought() const { return currentStage >= MaxStage(); }
    int CurrentBonus() const { return currentStage > 0 ? amounts.At(currentStage - 1) : 0; }
    int NextLevelBonus() const { return amounts.At(currentStage); }
    Amount Price() const { return prices.At(currentStage); }  // of the next stage
    bool CostsCrystals() const;

    void Fields(RecordFields& field);
};

// The upgrades of the level that is being played, in the order in which they are listed and given away.
struct SoftUpgradeCatalogue {
    // Everything that differs between the catalogues of the two maps.
    struct Source {
        std::string_view levelName;
        std::string_view tuned;    // upgrades by level name; those of this level replace its file
        std::string address;       // of that file
        ResourceId currency;       // of the items that name none
        float priceIncrement = 1;  // factor for all prices except those in crystals
    };
    // Leaves out whatever can't be read, and logs a line about it.
    static SoftUpgradeCatalogue Load(const Source& source, const Files& files);

    std::vector<SoftUpgradeItem> items;
};

}  // namespace mapwright
