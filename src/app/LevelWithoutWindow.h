#pragma once
#include <string_view>

#include "app/MapComposer.h"
#include "core/GameSettings.h"
#include "engine/Container.h"
#include "engine/Files.h"
#include "map/OpenHexCommand.h"
#include "persistence/GameStateDataLayer.h"
#include "wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// One level with all its rules and nothing to look at, for tests, benchmarks and tools. It plays as fast as it can.
// What was saved in the data folder goes on.
class LevelWithoutWindow {
public:
    LevelWithoutWindow(std::string_view levelName, const Files& files, GameSettings settings,
                       KwoWrapperGameConfig config = {});
    LevelWithoutWindow(std::string_view levelName, const Files& files)
        : LevelWithoutWindow(levelName, files, GameSettings::Load(files)) {}

    void Step();  // one frame
    void Play(double seconds);

    template <class Service>
    Service& Get() {
        return scene_.Get<Service>();
    }
    Container& Scene() { return scene_; }
    Map& map() { return Get<Map>(); }
    Building& At(Hex hex) { return *Get<Buildings>().TryGetBuilding(hex); }
    Amount Coins() { return Get<WalletService>().Coin().Count(); }

private:
    Container application_;
    Container scene_{&application_};
    Buildings* buildings_;
    ConnectionsService* connections_;
};

}  // namespace mapwright
