#pragma once
#include "features/transport/Transport.h"
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// Draws a bubble over each train and boat that carries something, with an icon for each kind of goods, three to a row.
class CargoLabels : public ILabelSource {
public:
    CargoLabels(Transport& transport, LabelPainter& labels) : transport_(transport), labels_(labels) {}

    void AddLabels(LabelFrame& frame) override;

    // Goods without an icon leave no gap.
    std::vector<std::vector<const Picture*>> RowsOf(const std::vector<ResourceId>& cargo) const;

private:
    using Kept = KeptLabel<std::vector<ResourceId>>;

    void AddLabel(LabelFrame& frame, Kept& kept, Vec3 place, float size, const std::vector<ResourceId>& cargo) const;
    void Draw(Painter& painter, const std::vector<ResourceId>& cargo) const;

    Transport& transport_;
    LabelPainter& labels_;
    std::vector<Kept> kept_;  // the boats' labels, then the trains'
};

}  // namespace mapwright
