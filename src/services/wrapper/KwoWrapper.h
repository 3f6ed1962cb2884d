#pragma once

namespace mapwright {

class Container;

// The one door to the publisher's services: AdsManager, AnalyticsManager, ConfigManager with its record
// KwoWrapperGameConfig, LocalizationManager, GDPRManager, RateUsManager, InternetReachabilityManager, PurchasingManager
// and Common. Here each does its work on the device itself and is ready at once; if a publisher has services of its
// own, they go behind these same classes.
void InstallKwoWrapper(Container& container);
// For each map's scene, which can't start while the game's configuration can't be read.
void RequireConfiguration(Container& scene);

}  // namespace mapwright
