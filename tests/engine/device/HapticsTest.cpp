#include "engine/device/Haptics.h"

#include <gmock/gmock.h>

namespace mapwright {
namespace {

TEST(Haptics, OneSwitchSilencesThemAll) {
    Haptics haptics;
    haptics.Play(HapticPreset::Selection);
    haptics.Play(HapticPreset::None);
    haptics.SetEnabled(false);
    haptics.Play(HapticPreset::Success);
    haptics.SetEnabled(true);
    haptics.Play(HapticPreset::SoftImpact);
    EXPECT_THAT(haptics.TakePlayed(), testing::ElementsAre(HapticPreset::Selection, HapticPreset::SoftImpact));
}

}  // namespace
}  // namespace mapwright
