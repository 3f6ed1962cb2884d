#pragma once

namespace mapwright {

// Windows that derive from this one too silence the buildings while they are open.
class IDisableBuildingSound {
public:
    virtual ~IDisableBuildingSound() = default;
};

}  // namespace mapwright
