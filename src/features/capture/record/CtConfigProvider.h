#pragma once
#include <optional>

#include "features/capture/record/CtConfig.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// The tuned settings of the territory event, read once per launch for both scenes.
class CtConfigProvider {
public:
    CtConfigProvider(const KwoWrapperGameConfig& config, const Files& files) : game_(config), files_(files) {}

    // Throws if even the shipped document can't be read. The event can't be played then, and the next scene tries
    // again.
    void Initialize();
    const CtConfig& Config() const { return config_.value(); }

    // Sets the targets of the pass's stages to those of this level, for both scenes and until the next call.
    void InitializeBattlePassConfig(std::string_view levelName);
    const std::vector<Amount>& CurrentStagesProgress() const { return currentStagesProgress_; }

private:
    const KwoWrapperGameConfig& game_;
    const Files& files_;
    std::optional<CtConfig> config_;
    std::vector<Amount> currentStagesProgress_;
};

}  // namespace mapwright
