#include "audio/InstallAudio.h"

#include "audio/AudioService.h"
#include "engine/Container.h"
#include "engine/Files.h"

namespace mapwright {

void InstallAudio(Container& application) {
    application.Bind<AudioService>(AudioConfig::Load(application.Get<Files>())).As<IAudioService>();
}

}  // namespace mapwright
