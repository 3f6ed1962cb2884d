#pragma once

namespace mapwright {

class Container;

// Binds everything that deals with the publisher's services: AdsManager, AnalyticsManager, ConfigManager with its
// record KwoWrapperGameConfig, LocalizationManager, GDPRManager, RateUsManager, InternetReachabilityManager,
// PurchasingManager and Common. Here these classes do their work on the device and are ready at once. Code for a
// publisher's own services belongs in the same classes.
void InstallKwoWrapper(Container& container);
// A module of each map. Throws if the game's configuration can't be read, so that the map doesn't start.
void RequireConfiguration(Container& scene);

}  // namespace mapwright
