#pragma once
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// The progress of a delivery to a quest or the rocket: a bar with the goods' picture and the number still missing, or a
// tick once all goods have arrived.
struct QuestTaskUI {
    static constexpr Vec2 size{148, 40};

    ResourceId resource;
    Amount missing = 0;
    float fill = 1;

    static QuestTaskUI Of(const ResourceStorage& storage);
    bool IsDone() const { return missing == 0; }
    void Draw(Painter& painter, LabelPainter& labels, Vec2 middle, LabelDetail detail) const;

    friend bool operator==(const QuestTaskUI&, const QuestTaskUI&) = default;
};

}  // namespace mapwright
