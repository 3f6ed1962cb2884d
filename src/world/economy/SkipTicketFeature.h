#pragma once
#include <string>

#include "services/core/lifecycle/Features.h"

namespace mapwright {

class ResourceStorage;
class WalletService;
struct KwoWrapperGameConfig;
struct RuntimeVariables;

// Tickets that stand in for watching an ad. Until the feature is switched on the player counts as having none.
class SkipTicketFeature : public IGameplayFeature {
public:
    SkipTicketFeature(WalletService& wallet, const KwoWrapperGameConfig& config, const RuntimeVariables& thisRun)
        : wallet_(wallet), config_(config), thisRun_(thisRun) {}

    bool CanBeEnabled() const;
    void Initialize() override;

    ResourceStorage* SkipTicket() const { return skipTicket_; }
    bool HasAtLeastOneTicket() const;
    std::string SkipTicketFormatString() const;  // the ticket's picture; testers also see how many there are
    std::string SkipTicketFeatureDescriptionString() const;
    // Returns the icon for a button that costs an ad: that of an ad, or of the ticket that replaces it.
    std::string WatchSign() const;

private:
    WalletService& wallet_;
    const KwoWrapperGameConfig& config_;
    const RuntimeVariables& thisRun_;
    ResourceStorage* skipTicket_ = nullptr;
};

}  // namespace mapwright
