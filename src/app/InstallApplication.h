#pragma once

namespace mapwright {

class Application;

// The services that live as long as the game, whatever scene is shown.
void InstallApplication(Application& application);

}  // namespace mapwright
