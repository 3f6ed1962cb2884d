#pragma once
#include "features/level_features/offline_income/OfflineIncomeLogic.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

// The tuned earnings for absences from the main map. Its multiplier for watching an ad holds for both maps.
struct OfflineIncomeInfoProvider {
    OfflineIncomeInfoProvider(const KwoWrapperGameConfig& game, const Files& files)
        : config(ReadTunedOrShipped<OfflineIncomeConfig>(game, files, "offlineIncomeInfoJson",
                                                         [](auto&) { return true; })) {}

    const OfflineIncomeConfig config;
};

}  // namespace mapwright
