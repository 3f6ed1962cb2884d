#include "app/InstallApplication.h"

#include "engine/run/Application.h"
#include "services/audio/InstallAudio.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AutomaticSaves.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/UserProfileService.h"
#include "services/wrapper/KwoWrapper.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "world/economy/WalletService.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

void InstallApplication(Application& application) {
    auto& container = application.container;
    container.Keep(GameSettings::Load(application.files));
    container.Give(container.Get<GameSettings>().levels);
    InstallKwoWrapper(container);
    container.Bind<TimeService>().AtOnce();
    container.Bind<DatabaseService>(application.files.DataFolder());
    container.Bind<SaveService>();
    container.Bind<AutomaticSaves>().AtOnce();
    container.Bind<GameStateDataLayer>();
    container.Bind<WalletService>();
    container.Bind<PlayerPrefsService>();
    container.Bind<RuntimeVariables>();
    InstallAudio(container);
    container.Bind<UserProfileService>();
    container.Bind<NetworkReachabilityService>();
    container.Bind<SceneManagerService>();
    container.Start();
}

}  // namespace mapwright
