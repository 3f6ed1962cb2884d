#include "audio/InstallAudio.h"

#include "audio/AudioService.h"
#include "core/PlayerPrefsService.h"
#include "engine/Container.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

void InstallAudio(Container& application) {
    application.Bind<AudioService>(AudioConfig::Load(application.Get<Files>())).As<IAudioService>();
}

}  // namespace mapwright
