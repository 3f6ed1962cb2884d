#pragma once
#include <string>

namespace mapwright {

// Marks a window as one of the village's. The currency bars over it lead to the village's own sources.
class IHubWindow {
public:
    virtual ~IHubWindow() = default;
};

// The windows of the advisors' buildings, for code that opens them. `neededToExpandUpgradePanel` unfolds the footer.
class IHubTownHallWindow {
public:
    struct Data {
        bool neededToExpandUpgradePanel = false;
        std::string ministryToScroll = {};
    };
    virtual ~IHubTownHallWindow() = default;
    virtual void SetData(const Data& data) = 0;
};
class IHubAcademyWindow {
public:
    virtual ~IHubAcademyWindow() = default;
    virtual void SetData(bool neededToExpandUpgradePanel) = 0;
};
class IHubShrineWindow {
public:
    virtual ~IHubShrineWindow() = default;
    virtual void SetData(bool neededToExpandUpgradePanel) = 0;
};

}  // namespace mapwright
