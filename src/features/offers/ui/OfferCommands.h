#pragma once

namespace mapwright {

class Commands;
class OfferController;
class OfferPurchaseService;
class Scope;
class OfferWindowController;
struct RuntimeVariables;

// `offer legendary_cap` starts an offer regardless of the limits, `buy_offer coin_pack1` takes one, `stop_offer` ends
// one; the end of an id is enough. `show_offer` opens any live one. After `mute_offers 1`, no trigger starts one.
void AddOfferCommands(Scope& scope, Commands& commands, OfferController& offers, OfferPurchaseService& purchases,
                      OfferWindowController& windows, RuntimeVariables& runtime);

}  // namespace mapwright
