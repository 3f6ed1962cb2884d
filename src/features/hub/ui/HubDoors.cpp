#include "features/hub/ui/HubDoors.h"

#include "features/hub/ui/HubMarketWindow.h"
#include "features/hub/ui/HubMineWindows.h"
#include "features/hub/ui/IHubWindow.h"
#include "services/core/ids/ContentNames.h"

namespace mapwright {

template <class T, class... Data>
Flow<> HubDoors::Show(Current current, Data... data) {
    if (auto open = navigator_.TryGetControllerInHistory<T>()) {
        if constexpr (sizeof...(Data) > 0) open->SetData(data...);
        while (navigator_.TryGetTopScreen<T>() != open.get()) navigator_.Back();
        co_return;
    }
    if (current == Current::Closes)
        co_await navigator_.ShowWindowAndCloseCurrent<T>(data...);
    else
        co_await navigator_.ShowWindowAndHideCurrent<T>(data...);
}

Flow<> HubDoors::Open(const HubBuilding& building, Current current, bool expandsFooter) {
    using namespace Constants::Hub;
    auto& id = building.Id();
    if (id == TOWN_HALL_ID) return Show<IHubTownHallWindow>(current, IHubTownHallWindow::Data{expandsFooter});
    if (id == MARKET_ID) return Show<HubMarketWindow>(current, HubMarketWindow::Data{expandsFooter});
    if (id == ACADEMY_ID) return Show<IHubAcademyWindow>(current, expandsFooter);
    if (id == SHRINE_ID) return Show<IHubShrineWindow>(current, expandsFooter);
    if (id == CRYSTAL_MINE_ID) return Show<HubCrystalMineWindow>(current);
    return Show<HubElixirMineWindow>(current);
}

Flow<> HubDoors::OpenMarketAt(ResourceId goods) {
    if (auto* market = navigator_.TryGetTopScreen<HubMarketWindow>()) co_return market->ScrollTo(goods);
    co_await Show<HubMarketWindow>(Current::IsHidden, HubMarketWindow::Data{.scrollToResource = goods});
}

Flow<> HubDoors::OpenTownHallAt(std::string ministry) {
    return Show<IHubTownHallWindow>(Current::IsHidden,
                                    IHubTownHallWindow::Data{.ministryToScroll = std::move(ministry)});
}

}  // namespace mapwright
