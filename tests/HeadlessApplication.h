#pragma once
#include "engine/Application.h"
#include "engine/TemporaryFolder.h"

namespace mapwright {

// The whole engine without a window or sounds, and with saves of its own.
class HeadlessApplication : TemporaryFolder, public Application {
public:
    explicit HeadlessApplication(ScreenSettings screen = {})
        : Application({.screen = {ScreenMode::Headless, screen.width, screen.height}, .dataFolder = Path()}) {}
};

}  // namespace mapwright
