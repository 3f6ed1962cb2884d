#pragma once
#include <optional>
#include <string_view>

#include "engine/data/Files.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/GameStateDataLayer.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/MapComposer.h"

namespace mapwright {

struct KwoWrapperGameConfig;

// One level with all its rules and nothing to look at, for tests, benchmarks and tools. It plays as fast as it can.
// What was saved in the data folder goes on. Its prices are those of its place in the chain, or of the place given: the
// number of levels finished before it.
class LevelWithoutWindow {
public:
    LevelWithoutWindow(std::string_view levelName, const Files& files, GameSettings settings,
                       KwoWrapperGameConfig config, std::optional<int> place = {});
    LevelWithoutWindow(std::string_view levelName, const Files& files, std::optional<int> place = {});

    void Step() { lifecycle_->Tick(); }  // one frame
    void Play(double seconds);

    template <class Service>
    Service& Get() {
        return scene_.Get<Service>();
    }
    Container& Scene() { return scene_; }
    Map& GetMap() { return Get<Map>(); }
    Building& At(Hex hex) { return *Get<Buildings>().TryGetBuilding(hex); }
    Amount Coins() { return Get<WalletService>().Coin().Count(); }

protected:
    LevelWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config);
    void Start(const Composer& composer);

private:
    Container application_;
    Container scene_{&application_};
    Scope scope_;
    Lifecycle* lifecycle_ = nullptr;
};

// For what waits, and for what costs an ad or a ticket that skips it: there are no ads.
void InstallLoopAndTickets(Container& scene);

}  // namespace mapwright
