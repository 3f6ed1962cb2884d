#pragma once
#include <unordered_map>

#include "engine/draw/WorldBatch.h"
#include "engine/flow/Signals.h"
#include "engine/run/Scenes.h"
#include "shell/view/MapEffects.h"
#include "shell/view/Scenery.h"
#include "world/connections/MapConnectionInput.h"
#include "world/economy/Cities.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {

// The map as the player sees it: sea, shore and hexes, and what grows and stands on them. It never changes the game.
// Layers add everything else (IMapLayer.h).
class MapView {
public:
    struct Services {
        Scene& scene;
        Map& map;
        Buildings& buildings;
        Cities& cities;
        const MapConnectionInput& connectionInput;
        GoalBuilding& rocket;
        const DragCamera& camera;
        const MapColorSettings& colors;
        MapSectors& locks;
        Signals& signals;
        MapEffects& effects;
        MapQuestsFeature& quests;
        Scenery& scenery;
    };
    explicit MapView(const Services& services);
    void SetLayers(std::vector<IMapLayer*> layers) { layers_ = std::move(layers); }

    void Draw(Painter& painter);

private:
    static constexpr double never = 1e12;
    // When something last happened to a hex, in seconds of game time.
    struct Moments {
        double opened = -100, worked = -100, sold = -100, unlocked = -100, spawned = -100;
        double objectChanged = -100;  // a coin or a chest came or went
        double priceChanged = -100;   // its price came or went
        double collected = never;     // its quest; the camp then leaves
        Color closedColor;            // that it had until it was opened

        double Appeared() const { return std::max(unlocked, spawned); }  // its building
    };

    float Since(double moment) const { return static_cast<float>(services_.buildings.now - moment); }
    Moments MomentsOf(Hex hex) const;
    void Celebrate(int unlockedSector);
    void PlayEffect(std::string_view effect, Hex hex, float delay = 0);
    void PlayEffectInFrontOf(const Building& building, std::string_view effect);
    void Welcome(const Building& building);
    Flow<> SeeOff(const Building& camp);
    float HopOf(const Moments& moments) const;
    void NoticeTiles();
    float StepAside(const HexTile& tile) const;
    const Picture& FindPicture(std::string_view address);

    void AddSea();
    void AddHex(const HexTile& tile);
    void AddShore(const HexTile& tile, bool hasFoam);
    void AddScenery(const HexTile& tile, Vec3 place);
    void AddBuilding(const Building& building);
    void AddMountains(const HexTile& tile, const WorldSprite& range);
    void AddCamp(const Building& camp, WorldSprite sprite);
    void AddBuildingEffects();

    Node& node_;
    const Services services_;
    std::vector<IMapLayer*> layers_;

    std::unordered_map<Hex, Moments> moments_;
    std::vector<bool> hadObject_, hadPrice_;  // of each tile, in the last step
    std::map<std::string, Picture, std::less<>> pictures_;
    WorldBatch batch_;
    bool isSeen_ = false;  // set at the first frame: what happened before isn't shown
    Scope listeners_;
};

}  // namespace mapwright
