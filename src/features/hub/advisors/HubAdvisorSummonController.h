#pragma once
#include "features/hub/advisors/HubAdvisorFeature.h"

namespace mapwright {

class RewardService;

enum class SummonButton { X1, X10 };

// Summons advisors at the shrine. The shrine's level says how likely each rarity is, and the player gets the next one
// of it in the document's sequence of drops, through which he walks for each rarity alone; a legend comes after so many
// others at the latest.
class HubAdvisorSummonController {
public:
    HubAdvisorSummonController(HubAdvisorFeature& advisors, const HubBuildingService& buildings, RewardService& rewards,
                               InventoryServices& services);

    // What a button brings now, and for what: summoning crystals if they suffice, else crystals. With a few summoning
    // crystals the first button spends them all.
    struct Offer {
        int count;
        PriceAward price;
    };
    Offer OfferOf(SummonButton button) const;
    Refusal Check(SummonButton button) const;
    // Pays, draws, grants and commits. `drops` is what to show of it, in its order.
    Refusal TrySummon(SummonButton button, std::vector<RewardData>& drops);

    int CurrentDropIndex() const { return data_->currentDropIndex; }
    int SummonsToLegend() const {
        return shrine_.shrine.guaranteedLegendaryAdvisorOpenCount - data_->nonLegendaryDropCount;
    }

private:
    struct HubAdvisorDropData {
        int totalDropIndex = 0, currentDropIndex = 0, nonLegendaryDropCount = 0;
        std::vector<int> nextIndexes;  // by the number of the rarity

        void Fields(auto& field) {
            field("totalDropIndex", totalDropIndex, countable);
            field("currentDropIndex", currentDropIndex, countable);
            field("nonLegendaryDropCount", nonLegendaryDropCount, countable);
            field("nextIndexes", nextIndexes);
        }
    };

    RewardData GetNextDrop();
    Rarity DrawRarity() const;
    int TakeNext(Rarity rarity);
    RewardData Draw(RewardData drop) const;
    bool IsLegend(ResourceId drop) const;

    HubAdvisorFeature& advisors_;
    const HubShrineBuilding& shrine_;
    RewardService& rewards_;
    InventoryServices& services_;
    SaveSlot<HubAdvisorDropData> data_;
};

}  // namespace mapwright
