#pragma once

namespace mapwright {

// A window that also derives from this silences the buildings while it is open.
class IDisableBuildingSound {
public:
    virtual ~IDisableBuildingSound() = default;
};

}  // namespace mapwright
