#pragma once
#include "features/hub/HubBuildingService.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// The ways to the buildings' windows. One that lies among the open ones is gone back to.
class HubDoors {
public:
    enum class Current { IsHidden, Closes };

    explicit HubDoors(Navigator& navigator) : navigator_(navigator) {}

    Flow<> Open(const HubBuilding& building, Current current, bool expandsFooter = false);
    Flow<> OpenMarketAt(ResourceId goods);  // with what is sought in sight
    Flow<> OpenTownHallAt(std::string ministry);

private:
    template <class T, class... Data>
    Flow<> Show(Current current, Data... data);

    Navigator& navigator_;
};

}  // namespace mapwright
