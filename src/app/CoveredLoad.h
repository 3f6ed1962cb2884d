#pragma once
#include "world/levels/SceneManagerService.h"

namespace mapwright {

class SplashController;

// Keeps the splash screen on top while another scene gets ready and begins below it. Then the splash fades, and its own
// scene `cover` is unloaded.
Flow<> CoverLoad(SplashController& splash, Scene& cover, std::shared_ptr<SceneLoad> load);

}  // namespace mapwright
