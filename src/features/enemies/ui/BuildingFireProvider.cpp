#include "features/enemies/ui/BuildingFireProvider.h"

#include "engine/flow/Loop.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr PointerKind firePointer{.name = "FirePointer",
                                  .icon = "Assets/Pictures/Enemies/fire.svg",
                                  .color = Color::FromHex(0xFFE1D6),
                                  .arrival = PointerArrival::OpenPopup};

// Just before the building, which would hide it in the middle of its hex.
Vec3 FirePosition(Hex hex) { return At(hexLayout.HexToPixel(hex) - Vec2{0, 0.34f}, openRise); }

}  // namespace

BuildingFireProvider::BuildingFireProvider(BuildingDestructionInfo& destruction, Buildings& buildings,
                                           const MapEnemySettings& settings, MapEffects& effects, const Files& files,
                                           Pictures& pictures)
    : destruction_(destruction), buildings_(buildings) {
    for (auto& name : settings.buildingFireProvider) stages_.emplace_back(name, files, pictures);
    listeners_.Add(destruction.BuildingDamaged.Connect(
        [this](Building& building) { fires_[building.hex].hitAt = buildings_.now; }));
    listeners_.Add(destruction.Repaired.Connect([this, &effects, &settings](const Destruction& before) {
        fires_.erase(before.building.hex);
        effects.Play(settings.buildingRepairVfx, FirePosition(before.building.hex), buildings_.now);
    }));
}

void BuildingFireProvider::Tick() {
    for (auto& building : buildings_.All()) {
        if (!building.isDamaged) continue;
        auto& fire = fires_[building.hex];
        const int stage =
            std::min(destruction_.GetBuildingDestructionStage(building), static_cast<int>(stages_.size()));
        if (std::exchange(fire.stage, stage) != stage) {
            fire.effect = stages_[static_cast<std::size_t>(stage - 1)];
            fire.effect.Play();
        }
        fire.effect.Advance(Loop::stepSeconds);
    }
}

void BuildingFireProvider::AddTo(const MapFrame& frame) {
    for (auto& [hex, fire] : fires_)
        if (const Vec3 place = FirePosition(hex); fire.stage > 0 && frame.Shows(place))
            frame.batch.AddDrawing(MapDepth::Things, place, frame.DrawingScale(),
                                   [&effect = fire.effect](Painter& painter) { effect.Draw(painter); });
}

// It shudders at each spear.
void BuildingFireProvider::ChangeSprite(const Building& building, WorldSprite& sprite) {
    constexpr float shudderSeconds = 0.3f;
    constexpr Color soot = Color::FromHex(0x6B5F5C);
    const auto fire = fires_.find(building.hex);
    if (fire == fires_.end()) return;
    const auto since = static_cast<float>(buildings_.now - fire->second.hitAt);
    if (since < shudderSeconds) sprite.turn += 4 * std::sin(since * 45) * (1 - since / shudderSeconds);
    sprite.tint = Lerp(soot, sprite.tint, destruction_.GetBuildingCondition(building));
}

void BuildingFireProvider::ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) {
    if (label && building.isDamaged) label->canUpgrade = destruction_.HasEnoughResourcesForRepair(building);
}

void BuildingFireProvider::AddSigns(std::vector<EdgeSign>& signs) {
    for (auto& [hex, fire] : fires_)
        if (fire.stage > 0) signs.push_back({&firePointer, hex, buildings_.TryGetBuilding(hex)});
}

}  // namespace mapwright
