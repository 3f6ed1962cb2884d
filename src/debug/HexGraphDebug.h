#pragma once
#include "shell/view/IMapLayer.h"

namespace mapwright {

class Map;

// Shows where walkers can go: a wedge from every open hex to each hex that can be entered from it.
class HexGraphDebug : public IMapLayer {
public:
    explicit HexGraphDebug(const Map& map) : map_(map) {}

    bool isShown = false;
    void AddTo(const MapFrame& frame) override;

private:
    const Map& map_;
};

}  // namespace mapwright
