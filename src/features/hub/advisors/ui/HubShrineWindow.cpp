#include "features/hub/advisors/ui/HubShrineWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/advisors/ui/HubAdvisorDropWindow.h"
#include "features/rewards/ui/ShopDoor.h"
#include "services/audio/AudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/NumberText.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Keys = Constants::Localization::Hub;

constexpr float animationDuration = 0.5f;
constexpr Vec2 animationTargetScale{0.8f, 0.8f};
// Everything except the landscape, with the seconds that it takes to fade. The folded footer lies behind the buttons,
// so it has to disappear before they become transparent.
constexpr std::pair<const char*, float> contents[] = {
    {"Safe", animationDuration}, {"FooterInfoPanel", animationDuration / 5}, {"BotSafe", animationDuration}};
constexpr std::pair<SummonButton, std::string_view> buttons[] = {{SummonButton::X1, "Summon1"},
                                                                 {SummonButton::X10, "Summon10"}};

// Equal chances may differ in the last digits of single precision.
bool IsSameChance(float one, float other) {
    return std::abs(one - other) < std::max(1e-6f * std::max(std::abs(one), std::abs(other)), 1e-44f);
}

void ShowDropRate(Node& row, float current, float next) {
    const bool isLast = IsSameChance(current, next);
    for (auto* name : {"Arrow", "Current", "Next"}) row.Find(name).SetActive(!isLast);
    row.Find("Last").SetActive(isLast);
    for (auto [name, chance] : {std::pair{"Current", current}, {"Next", next}, {"Last", current}})
        row.Find<Text>(name).Set(fmt::format("{}%", ToDecimalText(chance, 7)));
}

}  // namespace

HubShrineWindow::HubShrineWindow(Node& view, const Services& services, HubAdvisorSummonController& summons,
                                 Navigator& navigator, ShopDoor& shop, WalletService& wallet,
                                 const ResourceSettingsProvider& resources)
    : HubBuildingWindow(view, services, services.buildings.shrine,
                        {.headerKey = "hub_shrine_window_header", .sound = "hub_portal"}),
      summons_(summons),
      navigator_(navigator),
      shop_(shop),
      wallet_(wallet),
      resources_(resources) {}

void HubShrineWindow::OnShow() {
    // Neither button responds until the summoned advisors have been shown.
    auto &x1 = node.Find<Button>("Summon1"), &x10 = node.Find<Button>("Summon10");
    StartOnClick(shown, {&x1, &x10}, [this, &x10](Button& pressed) {
        return OnSummonButtonClicked(&pressed == &x10 ? SummonButton::X10 : SummonButton::X1);
    });
}

void HubShrineWindow::OnFocus() {
    for (auto& [name, seconds] : contents) {
        node.Find(name).alpha = 1;
        node.Find(name).place.scale = {1, 1};
    }
    HubBuildingWindow::OnFocus();
    for (auto currency : {Constants::UserResource::Hub::SUMMONING_CRYSTAL, Constants::UserResource::CRYSTAL})
        if (auto* storage = wallet_.TryGetStorage(currency))
            focused.Add(storage->AddedOrRemoved.Connect([this] { UpdateButtonsVisual(); }));
}

void HubShrineWindow::UpdateVisual() {
    const int summonsToLegend = summons_.SummonsToLegend();
    node.Find<Text>("Description")
        .SetKey(summonsToLegend > 0 ? Keys::SHRINE_DESCRIPTION : Keys::SHRINE_LEGEND_IS_NEXT,
                {std::to_string(summonsToLegend)});
    ShowDropRates();
    UpdateButtonsVisual();
    HubBuildingWindow::UpdateVisual();
}

void HubShrineWindow::ShowDropRates() {
    const auto now = services.buildings.shrine.GetCurrentDropRate(), next = services.buildings.shrine.GetNextDropRate();
    ShowDropRate(node.Find("Uncommon"), now.uncommonDropRate, next.uncommonDropRate);
    ShowDropRate(node.Find("Rare"), now.rareDropRate, next.rareDropRate);
    ShowDropRate(node.Find("Epic"), now.epicDropRate, next.epicDropRate);
    ShowDropRate(node.Find("Legendary"), now.legendaryDropRate, next.legendaryDropRate);
}

void HubShrineWindow::UpdateButtonsVisual() {
    for (auto [button, name] : buttons) {
        const auto offer = summons_.OfferOf(button);
        auto& view = node.Find(name);
        view.Find<Text>("Caption").SetKey(Keys::HUB_SHRINE_SUMMON, {std::to_string(offer.count)});
        auto& price = view.Find<Text>("Price");
        auto* currency = resources_.TryGetResourceType(offer.price.currency);
        price.Set(fmt::format("{} {}", offer.price.amount, currency ? currency->FontIconText() : ""));
        price.style.color = Color::FromText(wallet_.CanWithdraw(offer.price) ? "white" : "#FFC2B5").value();
    }
}

Flow<> HubShrineWindow::OnSummonButtonClicked(SummonButton button) {
    std::vector<RewardData> drops;
    const auto refusal = summons_.TrySummon(button, drops);
    if (refusal == Refusal::NotEnoughCurrency) shop_.Open({"Shrine", ShopPosition::Crystal});
    if (refusal.IsRefused()) co_return;
    services.audio.Play("hub_summon_start");
    // Ignore taps for now: a player who left, for example through the bars above, would never see the summoned
    // advisors.
    focused.Start(IgnoreHastyTaps(node.GetStage().Root(), animationDuration));
    Sequence vanishing;
    for (auto& [name, seconds] : contents) {
        auto& part = node.Find(name);
        vanishing.At(0, Animate(part, part.alpha, 0, seconds))
            .At(0, Animate(part, part.place.scale, animationTargetScale, animationDuration));
    }
    co_await vanishing;
    co_await navigator_.Show<HubAdvisorDropWindow>(drops);
    constexpr float secondsToNotice = 0.8f;  // a player who keeps tapping mustn't pay for more
    co_await Seconds(secondsToNotice);
}

}  // namespace mapwright
