#include "debug/MapCheats.h"

#include "debug/AutoPlayer.h"
#include "debug/HexGraphDebug.h"
#include "engine/flow/Loop.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Navigator.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

namespace {

// Returns a function with which the automatic player lets the game run while it waits.
auto PassTime(Loop& loop, Scope& scope) {
    return [&loop, isSceneAlive = scope.Alive()](double seconds) {
        loop.Run(static_cast<float>(seconds));
        if (!*isSceneAlive) throw Commands::Error("the scene has ended");
    };
}

// Returns a function that is true until a guide or a window needs the player.
auto IsMapFree(Container& services) {
    return [&guides = services.Get<GuideStatus>(), &navigator = services.Get<Navigator>()] {
        return !guides.IsAnyGuideStarted() && !navigator.IsAnyWindowOpened();
    };
}

}  // namespace

void AddWork(Commands& commands, Scope& scope, Container& services) {
    const auto work = [&services, pass = PassTime(services.Get<Loop>(), scope)](float minutes) {
        AutoPlayer(services, pass).Work(minutes * 60, IsMapFree(services));
    };
    scope.Add(commands.Add("work", "MINUTES", work));

    // The automatic player lasts for the whole visit, since it remembers how often in a row it has changed lines.
    const auto play = [&services, pass = PassTime(services.Get<Loop>(), scope), player = std::shared_ptr<AutoPlayer>()](
                          float minutes, const std::string& habit) mutable {
        if (!player) player = std::make_shared<AutoPlayer>(services, pass);
        player->keepsCrystals = habit == "thrifty";
        if (services.Get<MapRules>().owners == HexOwners::PlayerOnly)
            player->Play(minutes * 60, IsMapFree(services));
        else
            player->Compete(minutes * 60, IsMapFree(services));
    };
    scope.Add(commands.Add("play", "MINUTES [thrifty]", play));
}

void AddMapCheats(Commands& commands, Scope& scope, Container& services) {
    auto add = [&](const char* name, const char* arguments, auto cheat) {
        scope.Add(commands.Add(name, arguments, std::move(cheat)));
    };
    add("coins", "AMOUNT", [&wallet = services.Get<WalletService>()](Amount amount) {
        wallet.Accrue(PriceAward{wallet.Coin().Resource(), amount}, "cheat");
    });
    add("open", "Q R", [&map = services.Get<Map>(), &open = services.Get<OpenHexCommand>()](int q, int r) {
        if (!map.Find({q, r})) throw Commands::Error("there is no such hex");
        open.OpenHexForFree({q, r}, HexGiver::Tester);
    });
    add("upgrade", "Q R",
        [&buildings = services.Get<Buildings>(), &upgrade = services.Get<UpgradeBuildingCommand>()](int q, int r) {
            auto* building = buildings.TryGetBuilding({q, r});
            if (!building || upgrade.TryUpgradeBuilding(*building, UpgradePayment::Free) != Refusal::None)
                throw Commands::Error("there is nothing to upgrade");
        });
    add("unlock", "SECTOR", [&unlock = services.Get<TryUnlockSectorCommand>()](int sector) {
        if (unlock.TryUnlockSector(sector, UnlockMode::Force) != Refusal::None)
            throw Commands::Error("it is no locked sector");
    });
    add("autoplay", "MINUTES", [&services, pass = PassTime(services.Get<Loop>(), scope)](float minutes) {
        AutoPlayer player(services, pass);
        player.Play(minutes * 60);
        return player.Report();
    });
    AddWork(commands, scope, services);
    add("autodeed", "", [&services] {
        AutoPlayer player(services, [](double) {});
        return player.DoSomething() ? player.Deeds().back().what : "";
    });
    add("show_ways", "ON", [&graph = services.Get<HexGraphDebug>()](int on) { graph.isShown = on != 0; });
    add("launch", "", [&finish = services.Get<FinishLevelCommand>()] { finish.Execute(); });
}

}  // namespace mapwright
