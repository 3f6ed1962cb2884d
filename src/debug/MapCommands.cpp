#include "debug/MapCommands.h"

#include "app/FinishLevelCommand.h"
#include "app/SceneManagerService.h"
#include "connections/ConnectionsService.h"
#include "connections/DragCamera.h"
#include "core/KnownResources.h"
#include "core/LevelsSettings.h"
#include "economy/GpmService.h"
#include "economy/TryUnlockSectorCommand.h"
#include "economy/UpgradeBuildingCommand.h"
#include "engine/Commands.h"
#include "map/OpenHexCommand.h"

namespace mapwright {
namespace {

struct BuildingState {
    std::string kind;
    int q = 0, r = 0, level = 0;
    bool open = false;
    std::vector<std::pair<std::string, Amount>> storages;

    void Fields(RecordFields& field) {
        field("kind", kind);
        field("q", q);
        field("r", r);
        field("level", level);
        field("open", open);
        field("storages", storages, MapForm::Object);
    }
};

struct LineState {
    std::vector<int> from, to;
    void Fields(RecordFields& field) {
        field("from", from);
        field("to", to);
    }
};

LineState StateOfLine(const std::unique_ptr<MapConnection>& line) {
    auto place = [](const Building& building) { return std::vector{building.hex.q, building.hex.r}; };
    return {place(*line->from), place(*line->to)};
}

BuildingState StateOf(const Building& building) {
    BuildingState state{building.data->title, building.hex.q, building.hex.r, building.level, building.open, {}};
    for (auto* storage : building.storages)
        if (!storage->Empty())
            state.storages.emplace_back(IdToGuidConverter::GetId(storage->Resource()), storage->Count());
    return state;
}

// Adds to a scene, and ends with it.
struct Adder {
    Commands& commands;
    Scene& scene;

    template <class Service>
    Service& Get() const {
        return scene.container.Get<Service>();
    }
    template <class Function>
    void State(const char* name, Function function) const {
        scene.GetScope().Add(commands.AddState(name, std::move(function)));
    }
    template <class Function>
    void Command(const char* name, const char* arguments, Function function) const {
        scene.GetScope().Add(commands.Add(name, arguments, std::move(function)));
    }
};

void AddStates(const Adder& add) {
    add.State("level", [&level = add.Get<LevelData>()] { return level.name; });
    add.State("coins", [&wallet = add.Get<WalletService>()] { return wallet.Coin().Count(); });
    add.State("incomePerMinute", [&gpm = add.Get<GpmService>()] { return gpm.Gpm(); });
    add.State("sector", [&sectors = add.Get<MapSectors>()] { return sectors.Current(); });
    add.State("openHexes", [&map = add.Get<Map>()] { return map.GetAllOpenCells().size(); });
    add.State("buildings",
              [&buildings = add.Get<Buildings>()] { return From(buildings.All()).Select(StateOf).ToVector(); });
    add.State("connections", [&connections = add.Get<ConnectionsService>()] {
        return From(connections.AllConnections()).Select(StateOfLine).ToVector();
    });
}

// By the road of a real finger.
void AddTouches(const Adder& add) {
    auto pointOf = [&camera = add.Get<DragCamera>()](int q, int r) {
        auto point = camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3(Hex(q, r))).point;
        return fmt::format("{} {}", point.x, point.y);
    };
    add.Command("tap_hex", "Q R", [&commands = add.commands, pointOf](int q, int r) {
        commands.Run(fmt::format("tap {}", pointOf(q, r)));
    });
    add.Command("drag_hex", "Q R Q R", [&commands = add.commands, pointOf](int q, int r, int toQ, int toR) {
        commands.Run(fmt::format("drag {} {}", pointOf(q, r), pointOf(toQ, toR)));
    });
}

void AddCheats(const Adder& add) {
    add.Command("coins", "AMOUNT", [&wallet = add.Get<WalletService>()](Amount amount) {
        wallet.Accrue(PriceAward{wallet.Coin().Resource(), amount}, "cheat");
    });
    add.Command("open", "Q R", [&map = add.Get<Map>(), &open = add.Get<OpenHexCommand>()](int q, int r) {
        if (!map.Find({q, r})) throw Commands::Error("there is no such hex");
        open.OpenHexForFree({q, r});
    });
    add.Command("upgrade", "Q R",
                [&buildings = add.Get<Buildings>(), &upgrade = add.Get<UpgradeBuildingCommand>()](int q, int r) {
                    auto* building = buildings.TryGetBuilding({q, r});
                    if (!building || upgrade.TryUpgradeBuilding(*building, UpgradePayment::Free) != Refusal::None)
                        throw Commands::Error("there is nothing to upgrade");
                });
    add.Command("unlock", "SECTOR", [&unlock = add.Get<TryUnlockSectorCommand>()](int sector) {
        if (unlock.TryUnlockSector(sector, UnlockMode::Force) != Refusal::None)
            throw Commands::Error("it is no locked sector");
    });
    add.Command("finish_levels", "COUNT",
                [&finish = add.Get<FinishLevelCommand>()](int count) { finish.ForceCompleteLevels(count); });
}

}  // namespace

MapCommands::MapCommands(SceneManagerService& scenes, Commands& commands) {
    started_ = scenes.SceneStarted.Connect([&commands](Scene& scene) {
        if (!scene.container.TryGet<Map>()) return;
        const Adder add{commands, scene};
        AddStates(add);
        AddTouches(add);
        AddCheats(add);
    });
}

}  // namespace mapwright
