#pragma once
#include "engine/draw/Painter.h"
#include "features/enemies/Figure.h"

namespace mapwright {

// The pose of a figure that looks to the right. Lengths are points of the map's drawings; angles are degrees,
// counterclockwise.
struct FigurePose {
    float hop = 0, lean = 0;
    float stride = 0;  // how far the near foot is ahead, and the other one behind
    float lift = 0;    // of the near foot; below 0, of the other one
    float topple = 0;  // of the whole figure
    float sunk = 0;    // into the ground, from 0 to 1
    Vec2 hand;         // that holds the weapon, measured from the hips
    float weaponTurn = 0, weaponScale = 1;
    float flash = 0;  // at the muzzle
};

// The pose depends only on what the figure is doing, for how long, and where it aims.
FigurePose EnemyPoseOf(const Figure& enemy);
FigurePose DefenderPoseOf(const Figure& defender);

// The pictures that make up the figures of one side.
class FigureLook {
public:
    using PoseOf = FigurePose (*)(const Figure&);
    FigureLook(const FigureSettings& settings, PoseOf poseOf, Pictures& pictures);

    // Draws the figure standing at the origin.
    void Draw(Painter& painter, const Figure& figure) const;
    void DrawWeapon(Painter& painter, Vec2 place, float turn, float scale = 1) const;

private:
    PoseOf poseOf_;
    Picture body_, foot_, weapon_, disc_, flash_;
};

}  // namespace mapwright
