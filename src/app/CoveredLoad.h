#pragma once
#include "world/levels/SceneManagerService.h"

namespace mapwright {

class SplashController;

// The splash screen covers everything while another scene gets ready and begins below it. Then its own scene leaves.
Flow<> CoverLoad(SplashController& splash, Scene& cover, std::shared_ptr<SceneLoad> load);

}  // namespace mapwright
