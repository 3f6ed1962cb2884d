#pragma once
// Small components that no window of the game needs so far; the samples show them. Some effects need no component: a
// node has an `aspectRatio` and lays itself out only when something has changed, an `Image` has a `skew`, a `TouchArea`
// a `polygon`, `Particles` scale with their parent by `madeFor`, and a `Text` translates its key.
#include "engine/nodes/Node.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class ResourceSettingsProvider;

// Sets one alpha for several nodes below its own: "CanvasGroupComposite": ["Picture", "Arrow"].
class CanvasGroupComposite : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::vector<std::string> canvasGroups;

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    std::vector<Node*> Transforms() const;

private:
    float alpha_ = 1;
};

// Scrolls the repeated picture of its node by `speed` pictures per second: "ImageScrollEffect": [0.1, 0].
class ImageScrollEffect : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Vec2 speed;

    void OnActivated() override;
};

// Moves its node's top edge below the parent's by the height of the named sibling, once at the first frame.
class SetRectTransformTopOffset : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string followRectTransform;

    void OnFirstFrame() override;
};

// Fills the layout `SamplePrice` with a currency's icon and a short amount. The layout decides if the icon shows.
class PriceShortUI : public Component {
public:
    PriceShortUI(Node& owner, const ResourceSettingsProvider& resources) : Component(owner), resources_(resources) {}
    void Fields(RecordFields&) {}

    void SetPrice(PriceAward price);
    void SetMax();  // hides the icon

private:
    const ResourceSettingsProvider& resources_;
};

}  // namespace mapwright
