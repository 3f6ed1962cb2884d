#pragma once
#include "engine/draw/Stamp.h"
#include "shell/overlays/LabelPainter.h"
#include "world/connections/DragCamera.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {

// Everything that floats over the map: what the next hexes cost, what buildings tell, what was just earned.
//
// Nobody registers here. In each frame the layer looks at what is on the screen, and draws anew only those labels that
// have something else to say.
class WorldSpaceUI : public Component {
public:
    WorldSpaceUI(Node& node, const DragCamera& camera, const Buildings& buildings, const MapEconomy& economy,
                 Cities& cities, MapSectors& sectors, ITilePriceCalculationService& tilePrices,
                 const WalletService& wallet, const ResourceSettingsProvider& resources, Signals& signals);

    // Labels grow and shrink with the map. At the camera's usual distance their scale is 1.
    float CalculateScale() const;
    Vec2 CalculatePosition(Vec3 place) const { return camera_.MainCamera().WorldToScreen(place).point; }
    LabelDetail Detail() const;

    void BlinkColorPrice(Hex hex);  // the player can't pay for it
    void ShowGain(Vec3 place, ResourceId resource, Amount amount);

    // The hexes that carry a price.
    std::vector<Hex> PricedHexes();

    void Draw(Painter& painter) override;

private:
    struct Label {
        Vec2 ground;  // of the middle of its hex
        Stamp stamp = {};
        std::int64_t shownIn = 0, newUntil = 0, newAgainIn = 0;  // frames
    };
    struct TilePrice : Label {
        int tile;
        PriceAward price;
        bool isAffordable = false, isBuiltOn = false;
        double blinkEnd = 0;
    };
    struct BuildingUI : Label {
        BuildingLabel shown = {};
        double workedLast = 0;  // when its lines were last seen as they should be
        float warning = 0;      // how red it is
    };
    struct Gain : Label {
        ResourceId resource;
        Amount amount;
        double start;
    };

    void UpdatePrices();
    void Draw(Painter& painter, TilePrice& price);
    void Draw(Painter& painter, BuildingUI& ui, const Building& building);
    void Draw(Painter& painter, Gain& gain);
    bool UpdateWarning(BuildingUI& ui, const BuildingLabel& label) const;
    // Draws in the label's own space, or nothing where that is off the screen.
    void AtPlaceOf(const Label& label, Painter& painter, auto draw) const;
    enum class Look { Same, New };
    void Show(Label& label, Look look, Painter& painter, auto drawAnew);

    const DragCamera& camera_;
    const Buildings& buildings_;
    const MapEconomy& economy_;
    ITilePriceCalculationService& tilePrices_;
    const WalletService& wallet_;
    LabelPainter labels_;

    std::vector<TilePrice> prices_;
    std::vector<BuildingUI> buildingUis_;  // in the order of the buildings
    std::vector<Gain> gains_;
    bool arePricesOld_ = true;
    Scope scope_;

    // Of the present frame.
    std::int64_t frame_ = 1;
    double now_ = 0;
    float sinceLastFrame_ = 0;
    Transform toScreen_;  // from places on the ground
    float scale_ = 0;
    bool isZooming_ = false;
    LabelDetail detail_ = LabelDetail::Middle;
};

}  // namespace mapwright
