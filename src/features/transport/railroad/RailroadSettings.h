#pragma once
#include "engine/math/Ease.h"

namespace mapwright {

// How trains move, from "Assets/Settings/Railroad.json".
struct RailroadSettings {
    float trainSpeed = 2;  // world units a second
    int maxCartCount = 5;
    float cartSize = 1;           // from the middle of one cart to that of the next
    bool useCustomCurve = false;  // trains and carts grow and shrink by the two curves instead of the two eases
    Curve trainMoveAnimationCurve;
    Curve trainShowAnimationCurve, trainHideAnimationCurve;
    Ease trainShowEase = Ease::OutBack, trainHideEase = Ease::InBack;
    float trainScaleAnimationLength = 0.3f;

    Easing Show() const { return useCustomCurve ? Easing(trainShowAnimationCurve) : Easing(trainShowEase); }
    Easing Hide() const { return useCustomCurve ? Easing(trainHideAnimationCurve) : Easing(trainHideEase); }

    void Fields(auto& field) {
        field("trainSpeed", trainSpeed);
        field("maxCartCount", maxCartCount);
        field("cartSize", cartSize);
        field("useCustomCurve", useCustomCurve);
        field("trainMoveAnimationCurve", trainMoveAnimationCurve);
        field("trainShowAnimationCurve", trainShowAnimationCurve);
        field("trainHideAnimationCurve", trainHideAnimationCurve);
        field("trainShowEase", trainShowEase);
        field("trainHideEase", trainHideEase);
        field("trainScaleAnimationLength", trainScaleAnimationLength);
    }
};

}  // namespace mapwright
