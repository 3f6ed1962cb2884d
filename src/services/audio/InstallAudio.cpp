#include "services/audio/InstallAudio.h"

#include "engine/data/Files.h"
#include "engine/flow/Container.h"
#include "services/audio/AdSilence.h"
#include "services/audio/AudioService.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

void InstallAudio(Container& application) {
    application.Bind<AudioService>(AudioConfig::Load(application.Get<Files>())).As<IAudioService>();
    application.Bind<AdSilence>();
    AddStep(application, Phase::Initialize, anywhere, Make<AdSilence>);
}

}  // namespace mapwright
