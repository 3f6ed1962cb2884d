#include "features/enemies/ui/BuildingFireProvider.h"

#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr PointerKind firePointer{.name = "FirePointer",
                                  .icon = "Assets/Pictures/Enemies/fire.svg",
                                  .color = Color::FromHex(0xFFE1D6),
                                  .arrival = PointerArrival::OpenPopup};

// Just in front of the building, which would hide a fire in the middle of its hex.
Vec3 FirePosition(Hex hex) { return At(hexLayout.HexToPixel(hex) - Vec2{0, 0.34f}, openRise); }

}  // namespace

BuildingFireProvider::BuildingFireProvider(BuildingDestructionInfo& destruction, Buildings& buildings,
                                           const MapEnemySettings& settings, MapEffects& effects)
    : destruction_(destruction), buildings_(buildings), fires_(settings.buildingFireProvider), effects_(effects) {
    listeners_.Add(
        destruction.BuildingDamaged.Connect([this](Building& building) { hitAt_[building.hex] = buildings_.now; }));
    listeners_.Add(destruction.Repaired.Connect([this, &settings](const Destruction& before) {
        effects_.Play(settings.buildingRepairVfx, FirePosition(before.building.hex), buildings_.now);
    }));
}

// The building shudders when a spear hits it.
void BuildingFireProvider::ChangeSprite(const Building& building, WorldSprite& sprite) {
    constexpr float shudderSeconds = 0.3f;
    constexpr Color soot = Color::FromHex(0x6B5F5C);
    if (const auto hit = hitAt_.find(building.hex); hit != hitAt_.end()) {
        const auto since = static_cast<float>(buildings_.now - hit->second);
        if (since < shudderSeconds) sprite.turn += 4 * std::sin(since * 45) * (1 - since / shudderSeconds);
    }
    if (!building.isDamaged) return;
    sprite.tint = Lerp(soot, sprite.tint, destruction_.GetBuildingCondition(building));
    const auto stage = std::min<std::size_t>(destruction_.GetBuildingDestructionStage(building), fires_.size());
    if (stage > 0) effects_.Keep(fires_[stage - 1], building.hex, FirePosition(building.hex), buildings_.now);
}

void BuildingFireProvider::ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) {
    if (label && building.isDamaged) label->canUpgrade = destruction_.HasEnoughResourcesForRepair(building);
}

void BuildingFireProvider::AddSigns(std::vector<EdgeSign>& signs) {
    for (auto& building : buildings_.All())
        if (building.isDamaged) signs.push_back({&firePointer, building.hex, &building});
}

}  // namespace mapwright
