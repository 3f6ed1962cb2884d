#include "app/InstallApplication.h"

#include "app/AutomaticSaves.h"
#include "app/NetworkReachabilityService.h"
#include "app/SceneManagerService.h"
#include "audio/InstallAudio.h"
#include "core/GameSettings.h"
#include "core/PlayerPrefsService.h"
#include "core/RuntimeVariables.h"
#include "core/TimeService.h"
#include "economy/WalletService.h"
#include "engine/Application.h"
#include "persistence/GameStateDataLayer.h"
#include "persistence/UserProfileService.h"
#include "wrapper/KwoWrapper.h"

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
