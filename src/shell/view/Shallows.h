#pragma once
#include <array>
#include <vector>

#include "shell/view/IMapLayer.h"
#include "world/map/Map.h"

namespace mapwright {

// The lighter water around the islands, which darkens away from the shore.
class Shallows : public IMapLayer {
public:
    explicit Shallows(const Map& map) : map_(map) {}
    void AddTo(const MapFrame& frame) override;

    struct Patch {  // as large as a hex
        Vec3 place;
        std::array<WorldVertex, 18> vertices;
    };
    static std::vector<Patch> Around(const Map& map);

private:
    const Map& map_;
    std::vector<Patch> patches_;
};

}  // namespace mapwright
