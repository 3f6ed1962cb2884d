#include "features/capture/event/CtConfigProvider.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

void InstallCaptureConfig(Container& application) { application.Bind<CtConfigProvider>(); }

}  // namespace mapwright
