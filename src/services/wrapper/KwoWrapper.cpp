#include "services/wrapper/KwoWrapper.h"

#include "engine/data/AuthoredFile.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/AdsManager.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/InternetReachabilityManager.h"
#include "services/wrapper/LocalizationManager.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "services/wrapper/PublisherSettings.h"
#include "services/wrapper/PurchasingManager.h"
#include "services/wrapper/RateUsManager.h"

namespace mapwright {

void InstallKwoWrapper(Container& container) {
    container.Keep(ReadAuthoredFile<PublisherSettings>(container.Get<Files>(), "Assets/Settings/Publisher.json",
                                                       "InstallKwoWrapper"));
    container.Bind<GDPRManager>();
    container.Bind<PurchasingManager>();
    container.Bind<AdsManager>().As<IAdsManager>();
    container.Bind<AnalyticsManager>();
    container.Bind<ConfigManager>();
    container.Give(container.Get<ConfigManager>().GetConfig());
    container.Bind<LocalizationManager>();
    container.Bind<RateUsManager>();
    container.Bind<InternetReachabilityManager>();
    container.Bind<NetworkReachabilityService>();
    container.Bind<Common>();
    AddStep(container, Phase::Initialize, "LocalizationManager", Make<LocalizationManager>);
}

void RequireConfiguration(Container& scene) { scene.Get<ConfigManager>().RequireShipped(); }

}  // namespace mapwright
