#pragma once
#include <string>
#include <vector>

#include "features/transport/port/Port.h"

namespace mapwright {

// The colours that tell the pairs of ports apart, from "Assets/Settings/Ports.json".
struct MapPortSettings {
    struct Variant {
        Color paint;
        std::string portSprite, shipSprite;

        void Fields(auto& field) {
            field("paint", paint);
            field("portSprite", portSprite);
            field("shipSprite", shipSprite);
        }
    };

    std::vector<Variant> variants{{}};

    // A port without a partner looks like those of the first pair.
    std::size_t IndexOf(const Port& port) const {
        return static_cast<std::size_t>(port.variant.value_or(0)) % variants.size();
    }
    void Fields(auto& field) {
        field("variants", variants);
        if (variants.empty()) variants.emplace_back();
    }
};

}  // namespace mapwright
