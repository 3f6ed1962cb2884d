#pragma once
#include "features/hub/advisors/HubAdvisorFeature.h"

namespace mapwright {

class RewardService;

enum class SummonButton { X1, X10 };

// Summons advisors at the shrine. The shrine's level determines how likely each rarity is. The player then gets the
// next drop of that rarity in the document's sequence, in which each rarity has its own position. After a fixed number
// of other drops, a legendary advisor is guaranteed.
class HubAdvisorSummonController {
public:
    HubAdvisorSummonController(HubAdvisorFeature& advisors, const HubBuildingService& buildings, RewardService& rewards,
                               InventoryServices& services);

    // What a button brings now, and its price: in summoning crystals if they suffice, otherwise in crystals. With
    // enough summoning crystals for 2 to 9 summons, the first button makes them all at once.
    struct Offer {
        int count;
        PriceAward price;
    };
    Offer OfferOf(SummonButton button) const;
    Refusal Check(SummonButton button) const;
    // Pays, draws, grants and commits. `drops` receives what to show, in order.
    Refusal TrySummon(SummonButton button, std::vector<RewardData>& drops);

    int CurrentDropIndex() const { return data_->currentDropIndex; }
    int SummonsToLegend() const {
        return shrine_.shrine.guaranteedLegendaryAdvisorOpenCount - data_->nonLegendaryDropCount;
    }

private:
    struct HubAdvisorDropData {
        int totalDropIndex = 0, currentDropIndex = 0, nonLegendaryDropCount = 0;
        std::vector<int> nextIndexes;  // by rarity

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
