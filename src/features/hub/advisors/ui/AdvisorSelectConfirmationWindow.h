#pragma once
#include <functional>

#include "services/core/ids/BuildingId.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Buildings;
class InventoryRepository;
struct HubMinistrySettings;

// Either a ministry or a building on the map.
struct AdvisorPost {
    std::string ministry;
    BuildingId building = BuildingId::Unknown;
};

struct AdvisorMove {
    ResourceId advisor;
    AdvisorPost from, to;
    std::function<void()> confirm;
    std::shared_ptr<const bool> isAsked;             // false once the window that started the move has closed
    std::string_view coin = Constants::Icons::COIN;  // the icon of what the advisor multiplies
};

// Asks the player before an advisor of any inventory moves from one workplace to another.
class AdvisorSelectConfirmationWindow : public Window, public IDisableBuildingSound {
public:
    AdvisorSelectConfirmationWindow(Node& view, InventoryRepository& advisors, const HubMinistrySettings& ministries,
                                    const Buildings& buildings)
        : Window(view), advisors_(advisors), ministries_(ministries), buildings_(buildings) {}

    void SetData(AdvisorMove move) { move_ = std::move(move); }
    static AdvisorMove Sample();

private:
    void OnFocus() override;
    bool ShowMinistries();
    bool ShowBuildings();

    InventoryRepository& advisors_;
    const HubMinistrySettings& ministries_;
    const Buildings& buildings_;
    AdvisorMove move_;
};

}  // namespace mapwright
