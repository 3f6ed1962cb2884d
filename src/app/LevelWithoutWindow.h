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

// One level with all its rules but without a display, for tests, benchmarks and tools. It plays as fast as it can, and
// continues from what is saved in the data folder. Its prices depend on `place`, the number of levels finished before
// it; by default that is its place in the chain.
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

// Binds the loop, for features that wait, and tickets, for features that cost an ad. There are never any ads here.
void InstallLoopAndTickets(Container& scene);

}  // namespace mapwright
