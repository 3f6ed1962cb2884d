#pragma once
#include "world/levels/SceneManagerService.h"

namespace mapwright {

// Covers everything with the splash screen while another scene gets ready and begins below it. Then this scene leaves.
Flow<> CoverLoad(Scene& cover, std::shared_ptr<SceneLoad> load);

}  // namespace mapwright
