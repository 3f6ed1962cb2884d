#include "features/capture/advisors/AdvisorsFeature.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/record/CtConfigProvider.h"

namespace mapwright {

InventoryRules AdvisorRules(const AdvisorsSettings& settings, const AdvisorUpgradesInfo& upgrades) {
    return {.family = CardSubtype::AdvisorCt,
            .settings = settings,
            .tables = upgrades.advisors,
            .currency = CtConstants::Resource::STAR,
            .upgradeSource = CtConstants::AnalyticsPlacements::ADVISOR_UPGRADE,
            .exchange = upgrades.advisorExchangeInfo,
            .isUnpricedRestFree = false,
            .converter = {upgrades.advisorRarityToToken, CtConstants::Resource::ROYAL_MACHINE_TOKEN}};
}

AdvisorsFeature::AdvisorsFeature(AdvisorDataLayer& saved, InventoryServices& services, const AdvisorsSettings& settings,
                                 const CtConfigProvider& config)
    : Inventory(*saved.data, AdvisorRules(settings, config.Config().advisorUpgradesInfo), services) {}

void AdvisorRepositoryRegistrator::Register() {
    auto rules = AdvisorRules(settings_, config_.Config().advisorUpgradesInfo);
    rules.levelCap = [] { return 0; };
    advisors_.emplace(*saved_.data, std::move(rules), services_);
}

// Cards of advisors that the document no longer has stay in the record, as they do during a run.
void AdvisorRepositoryRegistrator::Reset() {
    advisors_.reset();
    auto& record = *saved_.data;
    record.items.clear();
    for (auto& advisor : config_.Config().advisorUpgradesInfo.advisors) {
        record.items.push_back({.guid = advisor.id});
        std::erase_if(record.card, [&](auto& cards) { return cards.guid == advisor.id; });
        record.card.push_back({.guid = advisor.id});
    }
}

}  // namespace mapwright
