#include "features/capture/map/CaptureEntry.h"

#include "features/capture/record/CtDataLayer.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

Flow<> CaptureEntry::Enter() {
    if (guides_.IsAnyGuideStarted()) co_return;
    const Hex hex(level_.cameraQ, level_.cameraR);
    camera_.MoveCameraToHex(hex);
    const bool isFirstVisit = !event_->run.hasSeenStartAnimation;
    if (isFirstVisit) {
        event_->run.hasClickedGoButton = true;
        EventStarted.Raise();
    }
    co_await (isFirstVisit && introduction_ ? introduction_->Play() : camera_.StartLevelEnterAnimation(hex));
    event_->run.hasSeenStartAnimation = true;
}

}  // namespace mapwright
