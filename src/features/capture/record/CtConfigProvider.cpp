#include "features/capture/record/CtConfigProvider.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

void CtConfigProvider::Initialize() {
    if (config_) return;
    if (game_.captureTerritoriesConfigJson.empty()) throw std::runtime_error("there is no document for it");
    std::string error;
    auto config = TryReadJson<CtConfig>(game_.captureTerritoriesConfigJson, &error);
    if (config) {
        config->Sift(Sieve("captureTerritoriesConfigJson"));
        error = config->Complaint();
    }
    if (!error.empty()) throw std::runtime_error(fmt::format("its document is of no use: {}", error));
    config_ = std::move(config);
}

void CtConfigProvider::InitializeBattlePassConfig(std::string_view levelName) {
    auto& tables = Config().battlePassConfig.levelStagesProgress;
    auto table = tables.find(levelName);
    if (table == tables.end()) {
        table = tables.begin();
        Log::Error("CtBattlePassConfig", "Can't find stagesProgress for lvl {} using {} one", levelName,
                   tables.empty() ? "empty" : "first");
    }
    currentStagesProgress_ = table == tables.end() ? std::vector<Amount>() : table->second;
}

}  // namespace mapwright
