#pragma once
#include "features/hub/HubBuildingService.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// Opens the buildings' windows, or goes back to one that is already open below others.
class HubDoors {
public:
    enum class Current { IsHidden, Closes };

    explicit HubDoors(Navigator& navigator) : navigator_(navigator) {}

    Flow<> Open(const HubBuilding& building, Current current, bool expandsFooter = false);
    Flow<> OpenMarketAt(ResourceId goods);  // scrolled to these goods
    Flow<> OpenTownHallAt(std::string ministry);

private:
    template <class T, class... Data>
    Flow<> Show(Current current, Data... data);

    Navigator& navigator_;
};

}  // namespace mapwright
