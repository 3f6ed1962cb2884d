#pragma once
#include "features/level_features/offline_income/OfflineIncomeLogic.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

// The tuned settings of earnings for absences from the main map. The multiplier for an ad applies to both maps.
struct OfflineIncomeInfoProvider {
    OfflineIncomeInfoProvider(const KwoWrapperGameConfig& game, const Files& files)
        : config(ReadTunedOrShipped<OfflineIncomeConfig>(game, files, "offlineIncomeInfoJson",
                                                         [](auto&) { return true; })) {}

    const OfflineIncomeConfig config;
};

}  // namespace mapwright
