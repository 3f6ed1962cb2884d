#include "debug/InstallDebug.h"

#include "debug/FollowGuide.h"
#include "debug/LiveLayouts.h"
#include "debug/MapCheats.h"
#include "debug/PublisherCommands.h"
#include "debug/UiSamples.h"

namespace mapwright {
namespace {

void InstallDebug(Container& application) {
    application.Bind<LiveLayouts>();
    application.Bind<PublisherCommands>();
    AddStep(application, Phase::Initialize, anywhere, Make<LiveLayouts>);
    AddStep(application, Phase::Initialize, anywhere, Make<PublisherCommands>);
}

void InstallMapCheats(Container& scene) {
    AddStep(scene, Phase::StartLogic, anywhere, AddMapCheats);
    AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide);
}

}  // namespace

GuestRooms DebugRooms() { return {.application = {InstallDebug}, .gameplay = {InstallUiSamples, InstallMapCheats}}; }

}  // namespace mapwright
