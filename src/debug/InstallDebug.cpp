#include "debug/InstallDebug.h"

#include "debug/FollowGuide.h"
#include "debug/LiveLayouts.h"
#include "debug/MapCheats.h"
#include "debug/PublisherCommands.h"
#include "debug/UiSamples.h"
#include "debug/cheats/BenchmarkCheats.h"
#include "debug/console/Cheats.h"

namespace mapwright {
namespace {

void InstallDebug(Container& application) {
    application.Bind<LiveLayouts>();
    application.Bind<PublisherCommands>();
    AddStep(application, Phase::Initialize, anywhere, Make<LiveLayouts>);
    AddStep(application, Phase::Initialize, anywhere, Make<PublisherCommands>);
}

// Who adds rows does so in a step of his own: the groups stand in the order of those steps.
void InstallConsole(Container& scene) {
    scene.Bind<Cheats>();
    AddStep(scene, Phase::StartLogic, anywhere, Make<Cheats>);
}

void InstallMapCheats(Container& scene) { AddStep(scene, Phase::StartLogic, anywhere, AddMapCheats); }
void InstallFollowGuide(Container& scene) { AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide); }
void InstallBenchmarkCheats(Container& scene) { AddStep(scene, Phase::StartLogic, anywhere, AddBenchmarkCheats); }

}  // namespace

GuestRooms DebugRooms() {
    return {
        .application = {InstallDebug},
        .gameplay = {InstallConsole, InstallUiSamples, InstallMapCheats, InstallFollowGuide, InstallBenchmarkCheats},
        .capture = {InstallConsole, InstallFollowGuide, InstallBenchmarkCheats}};
}

}  // namespace mapwright
