#include "world/levels/MapCommands.h"

#include "engine/base/Time.h"

namespace mapwright {

namespace {

struct BuildingState {
    std::string kind;
    HexData hex;
    int level = 0;
    bool isOpen = false;
    std::map<std::string, Amount> stock;

    void Fields(auto& field) {
        field("kind", kind);
        field("hex", hex);
        field("level", level);
        field("isOpen", isOpen);
        field("stock", stock, MapForm::Object);
    }
};

std::vector<BuildingState> Describe(const Buildings& buildings, const ResourceSettingsProvider& resources) {
    std::vector<BuildingState> states;
    for (auto& building : buildings.All()) {
        if (!building.spawned) continue;
        auto& state =
            states.emplace_back(BuildingState{building.data->title, building.hex, building.level, building.open});
        for (auto* storage : building.storages)
            if (auto* resource = resources.TryGetResourceType(storage->Resource()); resource && storage->Count() > 0)
                state.stock[resource->title] = storage->Count();
    }
    return states;
}

// Returns 0 if no hex can be opened now.
Amount PriceOfNextHex(const MapServices& services) {
    auto* tile = FindCheapestHex(services.map, services.tilePrices);
    return tile ? services.tilePrices.CalculateNextTilePrice(*tile).amount : 0;
}

}  // namespace

void AddMapCommands(Commands& commands, Scope& scope, const MapServices& services,
                    const ResourceSettingsProvider& resources) {
    auto show = [&](const char* name, auto read) { scope.Add(commands.AddState(name, std::move(read))); };
    show("clock", DeviceSeconds);
    show("level", [&] { return services.level.name; });
    show("coins", [&] { return services.wallet.Coin().Count(); });
    show("gpm", [&] { return services.gpm.Gpm(); });
    show("openHexes", [&] { return services.map.OpenCount(); });
    show("closedHexes", [&] { return std::ssize(services.map.Tiles()) - services.map.OpenCount(); });
    show("hexPrice", [&] { return PriceOfNextHex(services); });
    show("sector", [&] { return services.sectors.Current(); });
    show("collectedQuests", [&] { return services.quests.CompletedQuestsAmount(); });
    show("buildings", [&] { return Describe(services.buildings, resources); });
    show("connections", [&] {
        std::vector<ConnectionData> lines;
        for (auto& line : services.connections.AllConnections()) lines.push_back({line->from->hex, line->to->hex});
        return lines;
    });
}

}  // namespace mapwright
