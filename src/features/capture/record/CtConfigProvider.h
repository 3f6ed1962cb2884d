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

    // Throws when not even the shipped document can be read; then the event can't be played. The next scene tries
    // again.
    void Initialize();
    const CtConfig& Config() const { return config_.value(); }

    // Gives the pass's stages the targets of this level, until the next call and in both scenes.
    void InitializeBattlePassConfig(std::string_view levelName);
    const std::vector<Amount>& CurrentStagesProgress() const { return currentStagesProgress_; }

private:
    const KwoWrapperGameConfig& game_;
    const Files& files_;
    std::optional<CtConfig> config_;
    std::vector<Amount> currentStagesProgress_;
};

}  // namespace mapwright
