#pragma once

namespace mapwright {

class Container;

// The one door to the publisher's services: AdsManager, AnalyticsManager, ConfigManager with its record
// KwoWrapperGameConfig, LocalizationManager, GDPRManager, RateUsManager, InternetReachabilityManager, PurchasingManager
// and Common. Here each does its work on the device itself and is ready at once; where a publisher has services of his
// own, they go behind these same classes.
void InstallKwoWrapper(Container& container);
// For each map: no scene starts without what the game is tuned with.
void RequireConfiguration(Container& scene);

}  // namespace mapwright
