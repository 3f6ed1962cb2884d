#include "features/capture/record/CtConfigProvider.h"

#include "engine/base/Log.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

void CtConfigProvider::Initialize() {
    if (!config_)
        config_ = ReadTunedOrShipped<CtConfig>(game_, files_, "captureTerritoriesConfigJson", &CtConfig::IsUsable);
}

void CtConfigProvider::InitializeBattlePassConfig(std::string_view levelName) {
    auto& tables = Config().battlePassConfig.levelStagesProgress;
    auto table = tables.find(levelName);
    if (table == tables.end()) {
        table = tables.begin();
        Log::Error("CtBattlePassConfig", "Can't find stagesProgress for lvl {} using first one", levelName);
    }
    currentStagesProgress_ = table->second;
}

}  // namespace mapwright
