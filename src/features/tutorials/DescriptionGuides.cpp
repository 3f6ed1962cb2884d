#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "features/transport/ui/RailroadStationGuideWindow.h"
#include "features/tutorials/BuildingFinds.h"
#include "features/tutorials/ui/DescriptionWindows.h"

namespace mapwright {
namespace {

// The guide ends when the window opens, so the player may read for as long as they like.
template <class Finds, class DescriptionWindow>
Flow<> ShowDescriptionWindow(Lesson& lesson, Finds& finds, Navigator& navigator, Scope& scene) {
    const auto windows = lesson.LockNavigationStep<DescriptionWindow>();
    co_await Seconds(0.5f);
    lesson.ReportStep();
    scene.Start(navigator.Show<DescriptionWindow>(typename DescriptionWindow::Data{finds.Latest()->hex}));
}

template <class Finds, class DescriptionWindow>
GuideInvoker DescriptionGuide(std::string_view name, std::string_view invoker) {
    return {.name = name,
            .invoker = invoker,
            .title = name,
            .triggers = [](Finds& finds) { return Triggers(finds.Found); },
            .isGuideAllowed = [](Finds& finds) { return finds.Latest() != nullptr; },
            .script = ShowDescriptionWindow<Finds, DescriptionWindow>};
}

}  // namespace

GuideInvoker RailroadStationGuideInvoker() {
    return DescriptionGuide<StationFinds, RailroadStationGuideWindow>("RailroadStationGuide",
                                                                      "RailroadStationGuideInvoker");
}

GuideInvoker TwoResourceBuildingGuideInvoker() {
    return DescriptionGuide<TwoResourceBuildingFinds, TwoResourcesBuildingDescriptionWindow>(
        "TwoResourceBuildingGuide", "TwoResourceBuildingGuideInvoker");
}

}  // namespace mapwright
