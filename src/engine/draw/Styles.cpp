// How the styles of shapes, pictures and texts are written in files.
#include "engine/data/Record.h"
#include "engine/draw/Painter.h"

namespace mapwright {

void Sides::Fields(RecordFields& field) {
    if (field.Reading()) {
        Json tree;
        field(tree);
        if (auto all = tree.AsFloat()) {
            left = right = top = bottom = static_cast<float>(*all);
            return;
        }
    }
    field("left", left);
    field("right", right);
    field("top", top);
    field("bottom", bottom);
}

void ShapeStyle::Fields(RecordFields& field) {
    field("fill", fill);
    field("fillBottom", fillBottom);
    field("radius", radius);
    field("corners", corners);
    field("edge", edge);
    field("edgeHeight", edgeHeight);
    field("gloss", gloss);
    field("border", border);
    field("borderWidth", borderWidth);
    field("shadow", shadow);
    field("shadowOffset", shadowOffset);
    field("shadowSoftness", shadowSoftness);
}

void PictureStyle::Fields(RecordFields& field) {
    field("tint", tint);
    field("grey", grey);
    field("fit", fit);
    field("slice", slice);
    field("fillFrom", fillFrom);
    field("fill", fill);
    field("outline", outline);
    field("outlineWidth", outlineWidth);
    field("skew", skew);
    field("tiles", tiles);
    field("scroll", scroll);
}

void TextStyle::Fields(RecordFields& field) {
    field("size", size);
    field("color", color);
    field("horizontal", horizontal);
    field("vertical", vertical);
    field("wrap", wrap);
    field("hasTags", hasTags);
    field("lineHeight", lineHeight);
    field("letterSpacing", letterSpacing);
    field("outline", outline);
    field("outlineWidth", outlineWidth);
    field("pictureOutline", pictureOutline);
    field("shadow", shadow);
    field("shadowOffset", shadowOffset);
    field("shadowSoftness", shadowSoftness);
}

}  // namespace mapwright
