#include "app/ApplicationComposer.h"

#include "app/Places.h"
#include "services/audio/InstallAudio.h"
#include "services/core/InstallCore.h"
#include "services/persistence/InstallPersistence.h"
#include "services/wrapper/KwoWrapper.h"
#include "world/economy/InstallEconomy.h"
#include "world/levels/InstallLevels.h"

namespace mapwright {

Composer ApplicationComposer() {
    return {{InstallCore, InstallKwoWrapper, InstallPersistence, InstallAudio, InstallWallet, InstallSceneManager,
             FEATURE(InstallOfferCatalogue), FEATURE(InstallCaptureConfig)},
            ApplicationPlaces()};
}

}  // namespace mapwright
