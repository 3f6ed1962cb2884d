#include "wrapper/KwoWrapper.h"

#include "engine/AuthoredFile.h"
#include "engine/Container.h"
#include "wrapper/AdsManager.h"
#include "wrapper/AnalyticsManager.h"
#include "wrapper/ConfigManager.h"
#include "wrapper/DeviceData.h"
#include "wrapper/GDPRManager.h"
#include "wrapper/InternetReachabilityManager.h"
#include "wrapper/LocalizationManager.h"
#include "wrapper/PublisherSettings.h"
#include "wrapper/PurchasingManager.h"
#include "wrapper/RateUsManager.h"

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
    container.Bind<LocalizationManager>().AtOnce();
    container.Bind<RateUsManager>();
    container.Bind<InternetReachabilityManager>();
    container.Bind<Common>();
}

}  // namespace mapwright
