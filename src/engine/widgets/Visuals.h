#pragma once
#include <array>

#include "engine/draw/Painter.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// A rounded panel, card, button face or pill.
class Shape : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field) { style.Fields(field); }

    ShapeStyle style;
    bool muted = false;  // shown in greys, like things that can't be used now

    void Draw(Painter& painter) override;
};

// A soft oval as large as its node, which fades towards its rim.
class Glow : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Color color;
    float core = 0.5f;  // this part of the way to the rim has the full colour

    void Draw(Painter& painter) override;
};

// A drawing from the assets. Without a picture it shows nothing.
class Image : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    void Set(std::string_view address);
    void Set(Picture newPicture) { picture = std::move(newPicture); }

    Picture picture;
    PictureStyle style;
    bool muted = false;

    void Draw(Painter& painter) override;
    float ContentSize(Axis axis) override;
};

// A text with tags (see TextLayout.h), or the translation of a key.
class Text : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string text;
    TextStyle style;
    float smallestSize = 0;  // above 0, the text shrinks to fit its node, down to this size

    void Set(std::string_view newText) { text = newText; }
    // Shows the translation of the key, with the values filled in. The key is translated at once, and again when the
    // language changes.
    void SetKey(std::string_view key, std::vector<std::string> values = {});
    void Translate();
    const std::string& Key() const { return key_; }

    float DrawnSize() const { return layout_.Style().size; }
    Vec2 TextSize() const { return layout_.Size(); }

    void Draw(Painter& painter) override;
    float ContentSize(Axis axis) override;

private:
    void Settle();

    std::string key_;
    std::vector<std::string> values_;
    TextLayout layout_, unwrapped_;
    struct Fitted {
        std::string text;
        TextStyle style;
        Vec2 box;
        float size = 0;
        bool operator==(const Fitted&) const = default;
    } fitted_;
};

// Draws nothing, but catches touches anywhere on the node or, if there is a polygon, only inside that. The polygon's
// points are fractions of the node's size, from its lower left corner.
class TouchArea : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::vector<Vec2> polygon;

    bool Catches(Vec2) const override { return true; }
    bool HasHoleAt(Vec2 point) const override;
};

// Clips everything below its node, and touches on it, to the node's rectangle.
class Mask : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Sides inset;  // moves the sides inwards; tweens may change them

    std::optional<Rect> Clip() const override;
};

}  // namespace mapwright
