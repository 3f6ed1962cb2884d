#pragma once

namespace mapwright {

class Commands;
class OfferController;
class OfferPurchaseService;
class Scope;
class OfferWindowController;
struct RuntimeVariables;

// Adds commands: `offer legendary_cap` starts an offer regardless of the limits, `buy_offer coin_pack1` takes one, and
// `stop_offer` ends one; the end of an id is enough. `show_offer` opens a random live offer. After `mute_offers 1`,
// the triggers in the catalogue start no offers.
void AddOfferCommands(Scope& scope, Commands& commands, OfferController& offers, OfferPurchaseService& purchases,
                      OfferWindowController& windows, RuntimeVariables& runtime);

}  // namespace mapwright
