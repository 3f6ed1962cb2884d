#include "services/audio/InstallAudio.h"

#include "engine/data/Files.h"
#include "engine/flow/Container.h"
#include "services/audio/AudioService.h"

namespace mapwright {

void InstallAudio(Container& application) {
    application.Bind<AudioService>(AudioConfig::Load(application.Get<Files>())).As<IAudioService>();
}

}  // namespace mapwright
