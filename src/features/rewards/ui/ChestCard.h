#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

class IAudioService;
class InventoryItem;
class InventoryNotificationService;
class InventoryRepository;
class ResourceSettingsProvider;
class WalletService;

// The face of one reward that the player owns already: cards of an item, or a currency. The RewardCardFactory makes it.
// Its tweens are to be awaited, or put into a sequence that is.
class ChestCard : public Component {
public:
    ChestCard(Node& owner, InventoryRepository& inventory, const InventoryNotificationService& markers,
              WalletService& wallet, const ResourceSettingsProvider& resources, IAudioService& audio);
    void Fields(RecordFields& field);

    float sizeItem = 200, sizeStar = 160;  // of the picture

    // It turns to the player and counts its amount, steps aside for its description, and takes in the bag's bonus.
    Tween CreateShowSequence(const ChestItem& loot);
    // The face alone counts up. Cards of an item at its top level show what they became.
    Tween OpenCardOnly(const RewardData& reward);
    // From edge on to the front, shining.
    Tween TurnOver(float seconds = 0.15f);
    void Shine();  // with the light and the sound of its rarity
    void Hide() { node.SetActive(false); }

private:
    void InitFace(const RewardData& reward);
    void InitDescriptionAsResource(ResourceId resource);
    void InitDescriptionAsItem(const InventoryItem& item, Amount count);
    Tween ShowDescription();
    Tween AddBonus(const ChestItem& loot);

    InventoryRepository& inventory_;
    const InventoryNotificationService& markers_;
    WalletService& wallet_;
    const ResourceSettingsProvider& resources_;
    IAudioService& audio_;
    ResourceId id_;
};

}  // namespace mapwright
