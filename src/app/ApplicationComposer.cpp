#include "app/ApplicationComposer.h"

#include "app/Places.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaRuntimeVariables.h"
#include "features/hub/HubRuntimeVariables.h"
#include "services/audio/InstallAudio.h"
#include "services/core/InstallCore.h"
#include "services/persistence/InstallPersistence.h"
#include "services/wrapper/KwoWrapper.h"
#include "shell/ui/FreeScreen.h"
#include "world/economy/InstallEconomy.h"
#include "world/levels/InstallLevels.h"

namespace mapwright {
namespace {

// Binds what features remember until the game is closed.
void InstallRuntimeVariables(Container& application) {
    application.Bind<UndisturbedPlay>();
    application.Bind<CtRuntimeVariables>();
    application.Bind<HubRuntimeVariables>();
    application.Bind<LtRuntimeVariables>();
    application.Bind<SecretsOfTheSeaRuntimeVariables>();
}

}  // namespace

Composer ApplicationComposer() {
    return {{InstallCore, InstallKwoWrapper, InstallPersistence, InstallAudio, InstallWallet, InstallSceneManager,
             InstallRuntimeVariables, FEATURE(InstallOfferCatalogue), FEATURE(InstallCaptureConfig)},
            ApplicationPlaces()};
}

}  // namespace mapwright
