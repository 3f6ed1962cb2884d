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
class ChestCard : public Component {
public:
    ChestCard(Node& owner, InventoryRepository& inventory, const InventoryNotificationService& markers,
              WalletService& wallet, const ResourceSettingsProvider& resources, IAudioService& audio);
    void Fields(RecordFields& field);

    float sizeItem = 200, sizeStar = 160;  // of the picture

    // Turns the card over, counts up its amount, moves the card aside for its description, and adds the bag's bonus.
    Tween CreateShowSequence(const ChestItem& loot);
    // Shows only the face, and counts up its amount. For an item at its top level, that is what the cards were worth.
    Tween OpenCardOnly(const RewardData& reward);
    // Turns the shining card from edge-on to face up.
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
