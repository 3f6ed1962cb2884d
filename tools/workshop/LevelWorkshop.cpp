#include "workshop/LevelWorkshop.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>

#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "world/map/HexLayout.h"

namespace mapwright {

namespace {

using BuildingKind = BuildingsSettings::BuildingData;

struct Site {
    const BuildingKind* kind;
    Hex hex;
    int sector;
};

// Whether what stands there is in the way of goods between the two others.
bool IsBetween(Hex hex, Hex from, Hex to) {
    constexpr float room = 0.6f;
    auto point = hexLayout.HexToPixel(hex), start = hexLayout.HexToPixel(from), way = hexLayout.HexToPixel(to) - start;
    float along = std::clamp(Dot(point - start, way) / way.SquaredLength(), 0.f, 1.f);
    return (start + way * along - point).Length() < room;
}

class Island {
public:
    Island(const LevelPlan& plan, const GameSettings& settings)
        : plan_(plan),
          kinds_(BuildingSettingProvider::ForMainMap(settings)),
          resources_(ResourceSettingsProvider::ForMainMap(settings)),
          chance_(plan.seed) {}

    LevelDraft Make();

private:
    void GrowSector(int sector, int hexes);
    void BuildSector(int sector, const std::vector<std::string>& production);
    const Site& Place(const BuildingKind& kind, int sector, const std::vector<Hex>& partners);
    void PlaceRocket(int sector, Hex partner);
    void PlaceMountains(int sector);

    int LandAround(Hex hex) const;
    bool HasRoom(Hex hex, int distance) const;
    bool Sees(Hex from, Hex to) const;
    bool IsInTheWay(Hex hex) const;
    std::vector<const BuildingKind*> ChainOf(const std::string& production) const;
    std::vector<Hex> MakersFor(const BuildingKind& kind) const;
    MapData::QuestData QuestAt(const Site& site) const;
    Hex PlaceForSign(int sector) const;
    LevelDraft Describe() const;

    const LevelPlan& plan_;
    BuildingSettingProvider kinds_;
    ResourceSettingsProvider resources_;
    std::mt19937_64 chance_;
    std::vector<std::pair<Hex, int>> land_;  // with the sectors
    std::vector<Site> sites_;
    std::vector<std::pair<Hex, Hex>> links_;  // pairs that must see each other
    std::vector<PriceAward> rocketTasks_;
    const Hex city_;
};

int SectorOf(const std::vector<std::pair<Hex, int>>& land, Hex hex) {
    auto found = std::ranges::find(land, hex, &std::pair<Hex, int>::first);
    return found == land.end() ? 0 : found->second;
}

int Island::LandAround(Hex hex) const {
    return static_cast<int>(
        std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return SectorOf(land_, near) > 0; }));
}

// Hex after hex where land is near, so that coasts are round, with a bay here and there.
void Island::GrowSector(int sector, int hexes) {
    if (land_.empty()) land_.push_back({city_, sector});
    auto size = [&] { return std::ranges::count(land_, sector, &std::pair<Hex, int>::second); };
    while (size() < hexes) {
        Hex best;
        float highest = -1;
        for (auto [hex, owner] : land_) {
            if (size() > 0 && owner != sector) continue;
            for (Hex next : hex.Neighbours()) {
                if (SectorOf(land_, next)) continue;
                // Phones are held upright, so islands are long.
                auto way = hexLayout.HexToPixel(next) * Vec2{0.34f, 0.15f};
                float wish = static_cast<float>(LandAround(next)) + Random::Range(0.f, 3.f, chance_) - way.Length();
                if (wish > highest) std::tie(highest, best) = std::pair(wish, next);
            }
        }
        land_.push_back({best, sector});
    }
}

bool Island::HasRoom(Hex hex, int distance) const {
    return std::ranges::none_of(sites_, [&](const Site& site) { return site.hex.Distance(hex) < distance; });
}

bool Island::Sees(Hex from, Hex to) const {
    return std::ranges::none_of(
        sites_, [&](const Site& site) { return site.hex != from && site.hex != to && IsBetween(site.hex, from, to); });
}

bool Island::IsInTheWay(Hex hex) const {
    return std::ranges::any_of(links_, [&](auto& link) { return IsBetween(hex, link.first, link.second); });
}

const Site& Island::Place(const BuildingKind& kind, int sector, const std::vector<Hex>& partners) {
    std::optional<Hex> best;
    float highest = -1e9f;
    for (auto [hex, owner] : land_) {
        if (owner != sector || !HasRoom(hex, 2) || IsInTheWay(hex)) continue;
        if (!std::ranges::all_of(partners, [&](Hex partner) { return Sees(hex, partner); })) continue;
        float wish = Random::Range(0.f, 2.f, chance_);
        for (Hex partner : partners) wish -= static_cast<float>(hex.Distance(partner));
        if (wish > highest) std::tie(highest, best) = std::pair(wish, hex);
    }
    if (!best)
        throw std::runtime_error(fmt::format("{} has no place for a {} in sector {}", plan_.name, kind.title, sector));
    for (Hex partner : partners) links_.push_back({*best, partner});
    return sites_.emplace_back(Site{&kind, *best, sector});
}

// On the coast, where they look best and nobody needs to pass.
void Island::PlaceMountains(int sector) {
    int left = 2;
    for (auto [hex, owner] : land_) {
        if (left == 0) return;
        if (owner != sector || LandAround(hex) > 3 || LandAround(hex) < 2 || !HasRoom(hex, 1) || IsInTheWay(hex))
            continue;
        if (Random::Range(0, 2, chance_)) continue;
        sites_.push_back({kinds_.GetByType(BuildingTypes::Mountains), hex, sector});
        --left;
    }
}

// The buildings of a chain in the order in which goods pass them, or the one workshop of that name.
std::vector<const BuildingKind*> Island::ChainOf(const std::string& production) const {
    if (auto* workshop = kinds_.GetByGuid(ReadableIds::FromReadable(production))) return {workshop};
    std::vector<const BuildingKind*> chain;
    for (auto& resource : resources_.GetAllByProductionType(production))
        if (auto* maker = kinds_.GetDataByResource(resource.guid)) chain.push_back(maker);
    if (chain.empty())
        throw std::runtime_error(fmt::format("{} asks for {}, which nobody makes", plan_.name, production));
    std::ranges::sort(chain, {}, &BuildingKind::buildingChainTypes);
    return chain;
}

std::vector<Hex> Island::MakersFor(const BuildingKind& kind) const {
    std::vector<Hex> makers;
    for (auto& input : kind.consumedResources)
        for (auto& site : sites_)
            if (site.kind->producedResource == input.resource && IsProducer(site.kind->buildingTypes)) {
                makers.push_back(site.hex);
                break;
            }
    return makers;
}

void Island::BuildSector(int sector, const std::vector<std::string>& production) {
    for (auto& name : production) {
        const auto chain = ChainOf(name);
        for (auto* kind : chain) {
            auto partners = MakersFor(*kind);
            if (partners.size() < kind->consumedResources.size())
                throw std::runtime_error(fmt::format("{}: nobody makes what a {} needs", plan_.name, kind->title));
            bool isLast = kind == chain.back();
            if (isLast || sites_.size() == 1) partners.push_back(city_);
            Place(*kind, sector, partners);
        }
    }
    auto lastMaker = sites_.back().hex;
    Place(*kinds_.GetByType(BuildingTypes::Quest), sector, {lastMaker});
    if (sector == 2) Place(*kinds_.GetByType(BuildingTypes::Warehouse), sector, {});
    if (sector == std::ssize(plan_.sectors)) PlaceRocket(sector, lastMaker);
}

// It asks for the goods of those that see it, the best ones last.
void Island::PlaceRocket(int sector, Hex partner) {
    auto rocket = Place(*kinds_.GetByType(BuildingTypes::Goal), sector, {partner}).hex;
    for (auto& site : sites_) {
        if (!IsProducer(site.kind->buildingTypes) || !Sees(site.hex, rocket)) continue;
        links_.push_back({site.hex, rocket});
        rocketTasks_.push_back({site.kind->producedResource, 30});
    }
    auto priceOf = [&](const PriceAward& task) { return resources_.TryGetResourceType(task.currency)->citySellAmount; };
    std::ranges::sort(rocketTasks_, {}, priceOf);
    if (rocketTasks_.size() > 3)
        rocketTasks_ = {rocketTasks_[0], rocketTasks_[rocketTasks_.size() / 2], rocketTasks_.back()};
}

LevelDraft Island::Make() {
    sites_.push_back({kinds_.GetByType(BuildingTypes::City), city_, 1});
    for (int sector = 1; auto& wishes : plan_.sectors) GrowSector(sector++, wishes.hexes);
    for (int sector = 1; auto& wishes : plan_.sectors) BuildSector(sector++, wishes.production);
    for (int sector = 1; sector <= std::ssize(plan_.sectors); ++sector) PlaceMountains(sector);
    return Describe();
}

// Asks for the best goods of its sector, whose maker was placed right before it, and pays three times their price.
MapData::QuestData Island::QuestAt(const Site& quest) const {
    auto goods = (&quest - 1)->kind->producedResource;
    auto* resource = resources_.TryGetResourceType(goods);
    Amount amount = 10 * quest.sector;
    MapData::QuestData data;
    data.q = quest.hex.q, data.r = quest.hex.r;
    data.tasks.push_back({{goods, amount}});
    data.awards.push_back({{Constants::UserResource::COIN, resource->citySellAmount * amount * 3}});
    data.awards.push_back({{Constants::UserResource::CRYSTAL, 2}});
    if (quest.sector > 1) {
        data.lockBySector = quest.sector;
        data.openHexesCountAfterUnlockSector = 5;
        data.repeatOpenHexesCount = 12;
    }
    return data;
}

// The sign of a locked sector lies amid land of its own and covers as few buildings as possible.
Hex Island::PlaceForSign(int sector) const {
    auto room = [&](Hex hex) {
        auto isFree = [&](Hex near) { return SectorOf(land_, near) == sector && HasRoom(near, 1); };
        return isFree(hex) * 3 + std::ranges::count_if(hex.Neighbours(), isFree);
    };
    return std::ranges::max(land_ | std::views::keys, {}, room);
}

LevelDraft Island::Describe() const {
    LevelDraft draft;
    auto firstMine = sites_.at(1).hex;
    auto start = FractionalHex::HexLinedraw(city_, firstMine);
    for (auto [hex, sector] : land_) {
        auto& tile = draft.map.tiles.emplace_back();
        tile.q = hex.q, tile.r = hex.r;
        tile.sector = sector;
        tile.open = std::ranges::count(start, hex) > 0;
    }
    for (auto& site : sites_) {
        auto& building = draft.map.buildings.emplace_back();
        building.q = site.hex.q, building.r = site.hex.r;
        building.resourceType = site.kind->guid.Text();
        if (site.kind->buildingTypes == BuildingTypes::Quest) draft.map.questsData.push_back(QuestAt(site));
        if (site.kind->buildingTypes == BuildingTypes::Mountains) {
            auto& mountains = draft.map.mountainsData.emplace_back();
            mountains.q = site.hex.q, mountains.r = site.hex.r;
            mountains.size = 1;
        }
    }
    for (int id = 0; auto& [goods, amount] : rocketTasks_)
        draft.goals.goalInfos.push_back({.id = ++id,
                                         .type = "SendNResourcesToRocket",
                                         .targetValueN = amount * id,
                                         .resourceType = std::string(IdToGuidConverter::GetId(goods))});
    draft.settings = {.name = plan_.name, .moneyOnStart = 60, .cameraQ = city_.q, .cameraR = city_.r};
    draft.settings.mapData.push_back({plan_.nameKey, plan_.icon});
    for (int sector = 1; auto& wishes : plan_.sectors) {
        const Hex sign = PlaceForSign(sector++);
        draft.settings.sectors.sectors.push_back(
            {.colorPresetName = wishes.palette,
             .centerHexes = {{static_cast<float>(sign.q), static_cast<float>(sign.r)}}});
    }
    return draft;
}

}  // namespace

std::vector<SectorInfo> PriceSectors(int count, float scale) {
    std::vector<SectorInfo> rows{{.tileBasePrice = 1, .tilePriceIncrease = 1}};
    for (float price = 40 * scale; std::ssize(rows) < count; price *= 4.5f)
        rows.push_back({.tileBasePrice = static_cast<std::int32_t>(price),
                        .tilePriceIncrease = std::round(price * 0.12f),
                        .sectorOpenPrice = static_cast<std::int32_t>(price * 7)});
    return rows;
}

LevelDraft LayOutLevel(const LevelPlan& plan, const GameSettings& settings) { return Island(plan, settings).Make(); }

}  // namespace mapwright
