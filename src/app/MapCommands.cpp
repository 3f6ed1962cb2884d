#include "app/MapCommands.h"

#include "engine/flow/Commands.h"
#include "engine/flow/Container.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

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

}  // namespace

void AddMapCommands(Container& scene, Scope& scope) {
    auto& commands = scene.Get<Commands>();
    auto& camera = scene.Get<DragCamera>();
    scope.Add(commands.AddPlaces("hex", [&camera](Vec2 hex) {
        return camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3({hex.x, hex.y})).point;
    }));
    scope.Add(commands.Add("look", "Q R", [&camera](int q, int r) { camera.MoveCameraToHex(Hex(q, r)); }));
    scope.Add(commands.Add("zoom", "SIZE", [&camera](float size) { camera.SetCameraSize(size); }));

    auto show = [&](const char* name, auto read) { scope.Add(commands.AddState(name, std::move(read))); };
    auto& buildings = scene.Get<Buildings>();
    auto& connections = scene.Get<ConnectionsService>();
    show("level", [&level = scene.Get<LevelData>()] { return level.name; });
    show("coins", [&wallet = scene.Get<WalletService>()] { return wallet.Coin().Count(); });
    show("gpm", [&gpm = scene.Get<GpmService>()] { return gpm.Gpm(); });
    show("openHexes", [&map = scene.Get<Map>()] { return map.OpenCount(); });
    show("sector", [&sectors = scene.Get<MapSectors>()] { return sectors.Current(); });
    show("buildings",
         [&buildings, &resources = scene.Get<ResourceSettingsProvider>()] { return Describe(buildings, resources); });
    show("connections", [&connections] {
        std::vector<ConnectionData> lines;
        for (auto& line : connections.AllConnections()) lines.push_back({line->from->hex, line->to->hex});
        return lines;
    });
}

}  // namespace mapwright
