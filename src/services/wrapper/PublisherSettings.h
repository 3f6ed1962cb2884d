#pragma once
#include <string>

namespace mapwright {

// The addresses of the publisher's services. A service without an address isn't used.
struct PublisherSettings {
    std::string applicationVersion = "1.12.2";
    std::string appKey;
    std::string configurationService, localizationService;  // they end with a slash
    std::string connectivityCheck;
    std::string privacyPolicy, supportPage, storePage;
    // The least time from the start, or from the last ad of any kind, to the next interstitial.
    double secondsBetweenAds = 30;

    void Fields(auto& field) {
        field("applicationVersion", applicationVersion);
        field("appKey", appKey);
        field("configurationService", configurationService);
        field("localizationService", localizationService);
        field("connectivityCheck", connectivityCheck);
        field("privacyPolicy", privacyPolicy);
        field("supportPage", supportPage);
        field("storePage", storePage);
        field("secondsBetweenAds", secondsBetweenAds);
        for (auto* service : {&configurationService, &localizationService})
            if (!service->empty() && !service->ends_with('/')) *service += '/';
    }
};

}  // namespace mapwright
