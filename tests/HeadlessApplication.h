#pragma once
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Application.h"

namespace mapwright {

// The whole engine without a window or sounds, and with saves of its own.
class HeadlessApplication : TemporaryFolder, public Application {
public:
    explicit HeadlessApplication(ScreenSettings screen = {})
        : Application({.screen = {ScreenMode::Headless, screen.width, screen.height}, .dataFolder = Path()}) {}
};

}  // namespace mapwright
