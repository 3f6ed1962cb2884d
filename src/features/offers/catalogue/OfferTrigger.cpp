#include "features/offers/catalogue/OfferTrigger.h"

#include "services/query/Query.h"

namespace mapwright {
namespace {

template <auto Field>
bool Read(const std::vector<Json>& parameter, OfferTrigger& trigger) {
    std::string error;
    return parameter.size() == 1 && !parameter[0].IsNull() && RecordFields::Read(parameter[0], trigger.*Field, error);
}
bool ReadNothing(const std::vector<Json>&, OfferTrigger&) { return true; }

struct TriggerKind {
    std::string_view type;
    OfferTriggersId id;
    bool (*read)(const std::vector<Json>& parameter, OfferTrigger& trigger);
};

using enum OfferTriggersId;
constexpr TriggerKind kinds[] = {
    {"AfterGuideTrigger", AfterGuideTrigger, Read<&OfferTrigger::name>},
    {"CityUpgradeTrigger", CityUpgradeTrigger, ReadNothing},
    {"EveryNChestsTrigger", EveryNChestsTrigger, Read<&OfferTrigger::count>},
    {"GameStartTrigger", GameStartTrigger, ReadNothing},
    {"InterstitialTrigger", InterstitialTrigger, ReadNothing},
    {"NewItemFromChestTrigger", NewItemFromChestTrigger, ReadNothing},
    {"NotEnoughCardsOnUpgradeTrigger", NotEnoughCardsOnUpgradeTrigger, ReadNothing},
    {"RewardTrigger", RewardTrigger, Read<&OfferTrigger::showOnce>},
    {"SectorUnlockedTrigger", SectorUnlockedTrigger, Read<&OfferTrigger::count>},
    {"WindowCloseTrigger", WindowCloseTrigger, Read<&OfferTrigger::name>},
};

}  // namespace

std::optional<OfferTrigger> OfferTrigger::Create(const TriggerInfo& info) {
    auto* kind = From(kinds).FirstOrDefault([&](const TriggerKind& own) { return own.type == info.type; });
    if (!kind) return std::nullopt;
    OfferTrigger trigger{.id = kind->id};
    return kind->read(info.parameter, trigger) ? std::optional(trigger) : std::nullopt;
}

}  // namespace mapwright
