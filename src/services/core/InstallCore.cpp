#include "services/core/InstallCore.h"

#include "engine/base/Time.h"
#include "engine/data/Files.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

void InstallCore(Container& application) {
    application.Keep(GameSettings::Load(application.Get<Files>()));
    application.Give(application.Get<GameSettings>().levels);
    application.Bind<PlayerPrefsService>();
    application.Bind<RuntimeVariables>();
    application.Bind<TimeService>(std::function(UptimeSeconds));
    AddStep(application, Phase::Initialize, "TimeService", Make<TimeService>);
}

void RequireCatalogues(Container& scene) { scene.Get<GameSettings>().RequireAll(scene.Get<Files>()); }

}  // namespace mapwright
