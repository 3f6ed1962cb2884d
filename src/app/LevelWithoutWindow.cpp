#include "app/LevelWithoutWindow.h"

#include <cmath>

#include "engine/flow/Loop.h"
#include "services/core/session/RuntimeVariables.h"

namespace mapwright {

LevelWithoutWindow::LevelWithoutWindow(std::string_view levelName, const Files& files, GameSettings settings,
                                       KwoWrapperGameConfig config) {
    application_.Keep(files);
    application_.Keep(std::move(settings));
    application_.Keep(std::move(config));
    application_.Bind<Signals>();
    application_.Bind<DatabaseService>(files.DataFolder());
    application_.Bind<SaveService>();
    application_.Bind<GameStateDataLayer>();
    application_.Bind<WalletService>();
    application_.Bind<RuntimeVariables>();

    auto* level = LevelsSettings::Find(application_.Get<GameSettings>().levels.mainLevels, levelName);
    scene_.Keep(level ? *level : LevelData{.name = std::string(levelName)});
    scene_.Keep(LevelProgress{.totalIndex = 1});
    MapComposer::Install(scene_, MainMapRules());
    scene_.Start();
    scene_.Get<MapComposer>().LoadLevel();
    buildings_ = &scene_.Get<Buildings>();
    connections_ = &scene_.Get<ConnectionsService>();
}

void LevelWithoutWindow::Step() {
    connections_->Tick();
    buildings_->Advance(Loop::stepSeconds);
}

void LevelWithoutWindow::Play(double seconds) {
    for (auto steps = std::lround(seconds * Loop::stepsPerSecond); steps > 0; --steps) Step();
}

}  // namespace mapwright
