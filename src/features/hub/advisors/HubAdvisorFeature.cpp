#include "features/hub/advisors/HubAdvisorFeature.h"

#include "features/hub/HubAnalyticsNames.h"
#include "world/economy/Buildings.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {
namespace {

InventoryItemUpgradeInfo TableOf(const HubAdvisorItemUpgradeInfo& advisor) {
    InventoryItemUpgradeInfo table{.id = advisor.id};
    for (auto& level : advisor.levels)
        table.levels.push_back({level.id, level.bonus, level.elixirCount, level.cardCount});
    return table;
}

InventoryRules RulesOf(const HubAdvisorsSettings& settings, const HubAdvisorConfig& config,
                       std::function<int()> levelCap) {
    InventoryRules rules{.family = CardSubtype::AdvisorHub,
                         .settings = settings,
                         .currency = Constants::UserResource::Hub::POTION,
                         .upgradeSource = Constants::Analytics::Hub::ADVISOR_UPGRADE_OUTCOME,
                         .levelCap = std::move(levelCap),
                         .exchange = config.advisorsExchangeInfo,
                         .isUnpricedRestFree = false,
                         .converter = {config.advisorsExchangeInfo.cardToCrystal}};
    for (auto& advisor : config.advisors) rules.tables.push_back(TableOf(advisor));
    return rules;
}

}  // namespace

void HubAdvisorAppointmentData::Fields(RecordFields& field) {
    field("levelName", levelName);
    field("ministryAdvisorDictionary", ministryAdvisorDictionary);
    field("buildingAdvisorDictionary", buildingAdvisorDictionary);
}

void HubAdvisorsData::Fields(RecordFields& field) {
    InventorySerializationData::Fields(field);
    field("hubAdvisorAppointmentData", hubAdvisorAppointmentData);
}

HubAdvisorFeature::HubAdvisorFeature(HubAdvisorsDataLayer& saved, InventoryServices& services,
                                     const HubAdvisorsSettings& settings, const HubConfigProvider& config,
                                     const HubBuildingService& buildings)
    : Inventory(*saved.data,
                RulesOf(settings, config->HubAdvisorConfig,
                        [this, &buildings] { return isOpen_ ? buildings.academy.GetCurrentAdvisorMaxLevel() : 0; }),
                services),
      config_(config),
      MapAdvisorAppointmentService(saved.data->hubAdvisorAppointmentData.buildingAdvisorDictionary, services.saves,
                                   LeftPlaces::AreRemembered),
      MinistryAdvisorAppointmentService(saved.data->hubAdvisorAppointmentData.ministryAdvisorDictionary, services.saves,
                                        LeftPlaces::AreForgotten) {}

void HubAdvisorFeature::Open(Scope&) {
    isOpen_ = true;
    Upgrades().OnItemUpgradeCapabilityChange.Raise();
}

bool HubAdvisorFeature::WasUsed() { return std::ranges::any_of(Items(), &InventoryItem::Exists); }

void HubAdvisorAppointmentInitialization::Open(Scope&) {
    auto& data = saved_.data->hubAdvisorAppointmentData;
    if (data.levelName != levels_.CurrentLevelName()) {
        data.levelName = levels_.CurrentLevelName();
        data.buildingAdvisorDictionary.clear();
        return;
    }
    const auto isLost = [this](auto& post) { return !buildings_.Find(post.first); };
    if (!From(data.buildingAdvisorDictionary).Any(isLost)) return;
    saved_.data.BackUpSave("An advisor works at a building that the level lacks");
    std::erase_if(data.buildingAdvisorDictionary, isLost);
}

const HubAdvisorItemUpgradeInfo& HubAdvisorFeature::InfoOf(const InventoryItem& advisor) const {
    return *From(config_->HubAdvisorConfig.advisors).FirstOrDefault([&](auto& info) {
        return info.id == advisor.Key();
    });
}

float HubAdvisorFeature::CalculateMinistryBonusForLevel(const InventoryItem& advisor, int level) const {
    auto& info = InfoOf(advisor);
    const auto known = std::min<int>(advisor.MaxLevel(), std::ssize(info.ministryBonusLevels));
    if (level < 1 || known == 0 || !info.HasMinistryBonus()) return 1;
    return info.ministryBonusLevels[std::min(level, known) - 1].bonus;
}

float HubAdvisorFeature::BonusInMinistry(const InventoryItem& advisor, std::string_view ministryId) const {
    const int level = std::max(advisor.Level(), 1);
    const bool isHisTrade = !ministryId.empty() && MinistryOf(advisor) == ministryId;
    return advisor.CalculateBonusForLevel(level) * (isHisTrade ? CalculateMinistryBonusForLevel(advisor, level) : 1);
}

bool HubAdvisorFeature::HasBetterAdvisorForMinistry(const InventoryItem& advisor) {
    auto& posts = MinistryAdvisorAppointmentService;
    const auto ministry = posts.PlaceOf(advisor.Key());
    if (!ministry) return true;
    const float bonus = BonusInMinistry(advisor, *ministry);
    return From(Items()).Any([&](auto& other) {
        return other.Exists() && !posts.PlaceOf(other.Key()) && BonusInMinistry(other, *ministry) > bonus;
    });
}

}  // namespace mapwright
