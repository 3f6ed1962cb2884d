#pragma once
#include "features/level_features/offline_income/OfflineIncomeLogic.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

// How the main map's absences are tuned. An ad multiplies the earnings of either map as it says.
struct OfflineIncomeInfoProvider {
    OfflineIncomeInfoProvider(const KwoWrapperGameConfig& game, const Files& files)
        : config(ReadTunedOrShipped<OfflineIncomeConfig>(game, files, "offlineIncomeInfoJson",
                                                         [](auto&) { return true; })) {}

    const OfflineIncomeConfig config;
};

}  // namespace mapwright
