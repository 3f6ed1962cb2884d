#include "shell/overlays/BuildingPopup.h"

#include <algorithm>

#include "engine/data/Localization.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Bars.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/List.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/texts/HintTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/UpgradePopupStars.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/BuyButton.h"
#include "shell/ui/SecondTaps.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization;
namespace Icons = Constants::Icons;

constexpr Color sufficient = Color::FromHex(0x258439), insufficient = Color::FromHex(0xD2432D);
constexpr float screenMargin = 24, aboveBuilding = 24;

constexpr std::pair<PopupPlace, std::string_view> places[] = {{PopupPlace::Facts, "Facts"},
                                                              {PopupPlace::Shortcuts, "Shortcuts"},
                                                              {PopupPlace::BesideUpgrade, "BesideUpgrade"},
                                                              {PopupPlace::Buttons, "Buttons"},
                                                              {PopupPlace::Alone, "Alone"}};

std::string InSeconds(float seconds) { return ToDecimalText(seconds, 4) + Localized(Texts::Global::SECOND_KEY); }

}  // namespace

BuildingPopup::BuildingPopup(const Services& services)
    : services_(services),
      view_(&services.interface.popups.GetStage().layouts.Build("BuildingPopup", services.interface.popups)) {
    auto& scope = view_->LifeScope();
    scope.Add(view_->Find<Button>("UpgradeButton").Clicked.Connect([this] {
        if (!building_) return;
        if (shown_ && shown_->upgrade && shown_->upgrade->leadsToItem) return BlockedUpgradeClicked.Raise(*building_);
        Upgrade(*building_, UpgradePayment::Coins);
    }));
    auto& watch = view_->Find<Button>("AdsButton");
    scope.Add(watch.Clicked.Connect([this, &watch] {
        DoForAd(Constants::AdsPlacements::BUILDING_UPGRADE_REWARDED, watch.node,
                [this](Building& building) { Upgrade(building, UpgradePayment::Free); });
    }));
}

void BuildingPopup::SetSections(const std::vector<IPopupSection*>& sections) {
    for (auto* section : sections) sections_.push_back({section, section->Layout()});
    std::ranges::stable_sort(sections_, {}, [](auto& section) { return section.layout.order; });
}

std::optional<BuildingPopupInfo> BuildingPopup::InfoOf(const Building& building) const {
    if (services_.economy.map.map.At(building.hex).IsRivals() && !services_.thisRun.CanInteractWithBotBuildings)
        return std::nullopt;
    auto info = PopupInfoOf(building, services_.economy);
    if (!info && std::ranges::any_of(sections_, [&](auto& section) { return section.source->IsShownFor(building); }))
        info = {.nameKey = building.data->localizationNameKey};
    return info;
}

bool BuildingPopup::Open(Building& building) {
    if (!InfoOf(building)) return false;
    for (auto& section : sections_) Hide(section);
    building_ = &building;
    shown_.reset();
    view_->SetActive(true);
    Tick();
    Animate(*view_, view_->place.scale, {0.7f, 0.7f}, {1, 1}, 0.25f, {.ease = Ease::OutBack});
    return true;
}

void BuildingPopup::Hide() {
    building_ = nullptr;
    for (auto& section : sections_) Hide(section);
    view_->SetActive(false);
}

void BuildingPopup::Tick() {
    if (!building_) return;
    auto info = InfoOf(*building_);
    if (!info) return Hide();
    auto* alone = FindAlone();
    if (alone) {
        for (auto& part : view_->Children()) part->SetActive(part->name == "Alone");
        shown_.reset();
    } else if (shown_ != info) {
        Fill(*(shown_ = std::move(info)));
    }
    UpdateSections(alone);
    if (building_) Place();
}

BuildingPopup::Section* BuildingPopup::FindAlone() {
    for (auto& section : sections_)
        if (section.layout.place == PopupPlace::Alone && section.source->IsShownFor(*building_)) return &section;
    return nullptr;
}

// A section may close the popup at any time.
void BuildingPopup::UpdateSections(const Section* alone) {
    for (auto [place, name] : places) {
        auto& row = place == PopupPlace::BesideUpgrade ? view_->Find("Upgrade") : *view_;
        auto& parent = *std::ranges::find(row.Children(), name, &Node::name)->get();
        int count = 0;
        for (auto& section : sections_) {
            if (section.layout.place != place || !building_) continue;
            const bool isShown = alone ? &section == alone : section.source->IsShownFor(*building_);
            if (!isShown) Hide(section);
            if (isShown && !section.view) Show(section, parent, count);
            if (!section.view) continue;
            section.source->Update(*section.view, *building_);
            ++count;
        }
        parent.SetActive(count > 0);
    }
}

void BuildingPopup::Show(Section& section, Node& parent, int index) {
    parent.SetActive(true);
    section.view = &parent.GetStage().layouts.Build(section.layout.name, parent);
    section.view->SetIndex(index);
    section.source->Show(*section.view, *building_, section.view->LifeScope());
}

void BuildingPopup::Hide(Section& section) {
    if (auto* view = std::exchange(section.view, nullptr)) view->Remove();
}

// Places the popup above the building, or below it if there is no room above, and always clear of the HUD.
void BuildingPopup::Place() {
    view_->LayOut();
    const auto area = services_.hud.FreeArea();
    const Vec2 size = view_->Size(), center = hexLayout.HexToPixel(building_->hex);
    auto edge = [&](int corner) {
        const Vec2 ground = center + hexLayout.HexCornerOffset(corner);
        return services_.worldSpace.CalculatePosition({ground.x, 0, ground.y});
    };
    constexpr int top = 5, bottom = 2;
    Vec2 place = edge(top) + Vec2{0, aboveBuilding};
    const float highest = area.y + area.height - size.y;
    if (place.y > highest) place.y = std::min(highest, edge(bottom).y - aboveBuilding * 2 - size.y);
    const float reach = std::min(size.x / 2 + screenMargin, area.width / 2);
    view_->place.position = {std::min(std::max(place.x, area.x + reach), area.x + area.width - reach),
                             std::max(place.y, area.y + screenMargin)};
}

void BuildingPopup::Fill(const BuildingPopupInfo& info) {
    auto show = [&](std::string_view section, bool isShown) { view_->Find(section).SetActive(isShown); };
    show("Title", true);
    show("Advice", !info.adviceKey.empty());
    show("Inputs", !info.inputs.empty());
    show("Production", info.production.has_value());
    show("Storage", info.storage.has_value());
    show("City", info.city.has_value());
    show("Upgrade", info.upgrade.has_value());
    FillTitle(info);
    auto& advice = view_->Find<Text>("Advice");
    advice.SetKey(info.adviceKey);
    advice.style.color = info.adviceKey == Texts::UpgradeHouse::QUEST_REWARD_COMPLETED ? sufficient : insufficient;
    FillInputs(info.inputs);
    if (info.production) FillProduction(*info.production);
    if (info.storage) FillStorage(*info.storage);
    if (info.city) FillCity(*info.city, info.level);
    if (info.upgrade) FillUpgrade(*info.upgrade);
}

void BuildingPopup::SetIcon(Node& parent, std::string_view name, ResourceId resource) {
    auto* type = services_.resources.TryGetResourceType(resource);
    parent.Find<Image>(name).Set(type ? type->icon : std::string());
}

void BuildingPopup::FillTitle(const BuildingPopupInfo& info) {
    auto name = Localized(info.nameKey);
    if (info.city) name = Localized(Texts::HouseName::NAME_TEMPLATE, {name, fmt::format("{}", info.level)});
    view_->Find<Text>("Name").Set(name);
    view_->Find("LevelUpArrow").SetActive(info.upgrade && info.upgrade->check.IsDone());
    ShowLevelStars(view_->Find("Stars"), info.stars);
}

void BuildingPopup::FillInputs(const std::vector<BuildingPopupInfo::Goods>& inputs) {
    auto& row = view_->Find("Input");
    if (!std::ranges::equal(inputs, inputIcons_, {}, &BuildingPopupInfo::Goods::resource)) {
        inputIcons_.clear();
        FillList(row, inputs, [this](Node& own, auto& input) {
            SetIcon(own, "Icon", input.resource);
            inputIcons_.push_back(input.resource);
        });
    }
    for (int i = 0; auto& input : inputs) {
        auto& count = RowList::Of(row).At(i++).Find<Text>("Count");
        count.Set(fmt::format("{}/{}", ToKFormat(input.count), ToKFormat(input.needed)));
        Animate(count, count.style.color, input.count < input.needed ? insufficient : sufficient, 0.2f);
    }
}

void BuildingPopup::FillProduction(const BuildingPopupInfo::Production& production) {
    view_->Find<Text>("Now").Set(InSeconds(production.seconds));
    view_->Find("Change").SetActive(production.change && *production.change != 0);
    if (production.change) view_->Find<Text>("Change").Set(InSeconds(*production.change));
    view_->Find<Text>("Amount").Set(fmt::format("{}", production.amount));
    SetIcon(*view_, "Product", production.product);
    view_->Find<Text>("Price").Set(
        fmt::format("{} {}", ToKFormat(production.price), FindKnownResource(services_.economy.map.rules.coin)->icon));
}

void BuildingPopup::FillStorage(const std::vector<BuildingPopupInfo::Goods>& storage) {
    view_->Find("Empty").SetActive(storage.empty());
    view_->Find("Goods").SetActive(!storage.empty());
    FillList(view_->Find("Item"), storage, [this](Node& item, auto& goods) {
        SetIcon(item, "Icon", goods.resource);
        item.Find<Text>("Count").Set(ToKFormat(goods.count));
    });
}

void BuildingPopup::FillCity(const BuildingPopupInfo::City& city, int level) {
    auto trade =
        fmt::format("{} x{}", FindKnownResource(services_.economy.map.rules.coin)->icon, ToFixedText(city.trade, 2));
    if (city.change) trade += fmt::format(" <color=#53E92F>+{}", ToFixedText(*city.change, 2));
    view_->Find<Text>("TradeBonusText").Set(trade);

    const bool isGrowing = city.change && city.earned < city.target;
    view_->Find("NextLevel").SetActive(isGrowing);
    view_->Find<Text>("LevelDescription").SetKey(Texts::UpgradeHouse::CITY_UPGRADE, {fmt::format("{}", level + 1)});
    if (!isGrowing) return;
    view_->Find<ProgressBar>("Progress").value = static_cast<float>(city.earned) / static_cast<float>(city.target);
    view_->Find<Text>("ProgressText").Set(fmt::format("{}/{}", ToKFormat(city.earned), ToKFormat(city.target)));
}

void BuildingPopup::FillUpgrade(const BuildingPopupInfo::Upgrade& upgrade) {
    auto& button = view_->Find("UpgradeButton");
    ShowCheck(button, upgrade.check, Texts::Inventory::UPGRADE_LABEL);
    if (upgrade.isBlockedByItem) {
        auto& label = button.Find<Text>("Label");
        label.SetKey({});
        label.text += Icons::INVENTORY_LOCK;
        button.Get<Shape>().muted = !upgrade.leadsToItem;
    }

    auto& watch = view_->Find("AdsButton");
    watch.SetActive(upgrade.isFreeForAd);
    watch.Find<Text>("Label").Set(fmt::format("{} {}", Localized(Texts::Global::FREE_KEY), WatchSign()));
}

void BuildingPopup::Upgrade(Building& building, UpgradePayment payment) {
    const bool wasShown = building_ == &building;  // then don't reopen it: the upgrade may end a guide, which closes it
    const auto refusal = services_.upgrades.TryUpgradeBuilding(building, payment);
    if (refusal == Refusal::NotEnoughCurrency)
        services_.hints.Show(Texts::Hint::NOT_ENOUGH_CURRENCY, view_->Find("UpgradeButton"));
    if (refusal != Refusal::None) return;
    if (building.Type() != BuildingTypes::City) services_.audio.Play(Constants::Sound::UI::BUILDING_UPGRADE);
    if (!wasShown) Open(building);
    // After the last upgrade that the building's item allows, this button leads to the item. A hasty tap isn't meant
    // for that.
    if (const auto info = InfoOf(building); info && info->upgrade && info->upgrade->leadsToItem)
        view_->ActiveScope().Start(IgnoreHastyTaps(view_->Find("UpgradeButton")));
    Animate(*view_, view_->place.scale, {0.94f, 0.94f}, {1, 1}, 0.2f, {.ease = Ease::OutBack});
}

void BuildingPopup::DoForAd(std::string_view placement, Node& button, std::function<void(Building&)> reward) {
    if (building_) view_->LifeScope().Start(WatchAd(placement, button, std::move(reward)));
}

Flow<> BuildingPopup::WatchAd(KeptText placement, Node& button, std::function<void(Building&)> reward) {
    auto& building = *building_;
    if (co_await services_.ads.Show(placement, button)) reward(building);
}

}  // namespace mapwright
