#pragma once
#include "engine/nodes/Node.h"
#include "world/economy/WalletService.h"

namespace mapwright {

class LocalizationManager;

// Shows how much of a currency the player has, and follows every change at once. The whole bar is a button.
class CurrencyBar : public Component {
public:
    CurrencyBar(Node& owner, WalletService& wallet, LocalizationManager& localization)
        : Component(owner), wallet_(wallet), localization_(localization) {}
    void Fields(RecordFields& field);

    std::string currency;  // its readable id
    Event<ResourceStorage&> OnClick;

    // nullptr if no wallet holds the currency: then the bar keeps the text of its layout.
    ResourceStorage* Storage();
    void OnActivated() override;

private:
    WalletService& wallet_;
    LocalizationManager& localization_;
};

}  // namespace mapwright
