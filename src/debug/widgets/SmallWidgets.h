#pragma once
// Components of a few lines each that no window of the game needs so far; the samples show them. Some things need no
// component: a node has an `aspectRatio` and lays itself out only when something has changed, an `Image` has a `skew`,
// a `TouchArea` a `polygon`, `Particles` scale with their parent by `madeFor`, and a `Text` translates its key.
#include "engine/nodes/Node.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class ResourceSettingsProvider;

// One alpha for several nodes below: "CanvasGroupComposite": ["Picture", "Arrow"].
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

// Lets the repeated picture of its node drift, by `speed` pictures per second: "ImageScrollEffect": [0.1, 0].
class ImageScrollEffect : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Vec2 speed;

    void OnActivated() override;
};

// Puts its node's top edge as far below the parent's as the named sibling is high, once at the first frame.
class SetRectTransformTopOffset : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string followRectTransform;

    void OnFirstFrame() override;
};

// `Styles/Price`: a currency's icon and a short amount. Whether the icon shows is left to the layout.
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
