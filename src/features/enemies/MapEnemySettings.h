#pragma once
#include <string>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// How the figures of one side move and look.
struct FigureSettings {
    float walkSpeed = 1;
    float attackSeconds = 1;      // from one throw or shot to the next
    float releaseSeconds = 0.5f;  // from the start of an attack until the spear or the bullet leaves
    std::string body, foot, weapon;

    void Fields(auto& field) {
        field("walkSpeed", walkSpeed);
        field("attackSeconds", attackSeconds);
        field("releaseSeconds", releaseSeconds);
        field("body", body);
        field("foot", foot);
        field("weapon", weapon);
    }
};

// Assets/Settings/Enemies.json. Lengths are in world units, and speeds in world units a second.
struct MapEnemySettings {
    FigureSettings enemyTemplate, defenderView;
    Vec2 samplingGridSize{1, 1};   // over which the members of a gang spread
    float samplingSize = 0.3f;     // the least distance between two of them
    float spearThrowDuration = 1;  // the speed of a spear, despite the name
    float bulletSpeed = 1;
    std::string bulletTemplate;
    std::vector<std::string> buildingFireProvider;                 // an effect for each stage of destruction
    std::string buildingRepairVfx, openVfx, spearHitVfx, fireVFX;  // `fireVFX` plays at the muzzle
    std::string freeGoldRewardIcon, defenderRewardIcon, softUpgradeRewardIcon;

    void Fields(auto& field) {
        field("enemyTemplate", enemyTemplate);
        field("defenderView", defenderView);
        field("samplingGridSize", samplingGridSize);
        field("samplingSize", samplingSize);
        field("spearThrowDuration", spearThrowDuration);
        field("bulletSpeed", bulletSpeed);
        field("bulletTemplate", bulletTemplate);
        field("buildingFireProvider", buildingFireProvider);
        field("buildingRepairVfx", buildingRepairVfx);
        field("openVfx", openVfx);
        field("spearHitVfx", spearHitVfx);
        field("fireVFX", fireVFX);
        field("freeGoldRewardIcon", freeGoldRewardIcon);
        field("defenderRewardIcon", defenderRewardIcon);
        field("softUpgradeRewardIcon", softUpgradeRewardIcon);
    }
};

}  // namespace mapwright
