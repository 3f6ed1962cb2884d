#include "shell/ui/FlyResourceController.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/AuthoredFile.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Together.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/audio/AudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/ui/CurrencyBar.h"
#include "shell/ui/HudNames.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

Node& BuildIn(Node& layer, std::string_view layout) { return layer.GetStage().layouts.Build(layout, layer); }

Vec2 MiddleOf(const Node& node) { return node.StageBounds().Center(); }

// Each map has a single bar for coins, and coins of either map fly to it.
ResourceKind CounterOf(ResourceKind kind, const MapRules& map) {
    return kind == ResourceKind::Coin || kind == ResourceKind::EventCoin ? KindOf(map.coin) : kind;
}

// Makes a counter's icon swell when something lands on it.
void Swell(Node& icon) {
    constexpr float largest = 1.3f, seconds = 0.2f;
    Animate(icon, icon.drawnScale, largest, 1, seconds, {.ease = Ease::OutQuad});
}

}  // namespace

FlyResourceSettings FlyResourceSettings::Load(const Files& files) {
    return ReadAuthoredFile<FlyResourceSettings>(files, "Assets/Settings/FlyResources.json", "FlyResourceController");
}

void FlyResourceSettings::Fields(RecordFields& field) {
    field("resourceCount", resourceCount);
    field("resourceDelay", resourceDelay);
    field("resourceDelayRandom", resourceDelayRandom);
    field("fromScale", fromScale);
    field("scatterReverseDirectionSize", scatterReverseDirectionSize);
    field("scatterPerpendicularSize", scatterPerpendicularSize);
    field("scatterEase", scatterEase);
    field("scatterDuration", scatterDuration);
    field("scatterScale", scatterScale);
    field("flyEase", flyEase);
    field("flyDuration", flyDuration);
    field("endScale", endScale);
}

FlyResourceController::FlyResourceController(const Services& services)
    : services_(services),
      icons_(BuildIn(services.interface.iconFlyResourceContainer, "IconFlyResource")),
      iconsWithBackground_(
          BuildIn(services.interface.iconWithBackgroundFlyResourceContainer, "IconWithBackgroundFlyResource")) {
    flights_.EndWith(services.scene);
}

void FlyResourceController::FlyFrom(Vec2 from, ResourceId resource, std::optional<int> count) {
    flights_.Start(FlyInNextFrame(from, resource, count));
}

LambdaDisposable FlyResourceController::TakeOff() {
    ++inTheAir_;
    return LambdaDisposable([this] { --inTheAir_; });
}

LambdaDisposable FlyResourceController::Await(ResourceKind counter) {
    const auto place = awaited_.insert(counter);
    AwaitedChanged.Raise();
    return LambdaDisposable([this, place] {
        awaited_.erase(place);
        AwaitedChanged.Raise();
    });
}

Flow<> FlyResourceController::AwaitLanding() {
    constexpr float longestFlight = 3;
    co_await Any(Until([this] { return inTheAir_ == 0; }), Seconds(longestFlight));
}

Flow<> FlyResourceController::FlyInNextFrame(Vec2 from, ResourceId resource, std::optional<int> count) {
    constexpr float secondsUntilRead = 2;
    const auto counter = Await(CounterOf(KindOf(resource), services_.map));
    {
        const auto flying = TakeOff();
        co_await NextFrame();
        Fly(from, GetDefaultResourceDestination(resource), resource, count);
    }
    co_await Seconds(secondsUntilRead);
}

void FlyResourceController::Fly(Vec2 from, Vec2 to, ResourceId resource, std::optional<int> count) {
    const Route route{resource, from, to};
    const int icons = count.value_or(services_.settings.resourceCount);
    if (auto* type = services_.resources.TryGetGlobalResourceType(resource)) return Launch(route, icons, type->icon);
    for (auto* family : services_.cards)
        if (auto card = family->TryGetCard(resource)) return Launch(route, icons, card->icon, card->cardIcon);
}

void FlyResourceController::FlyPicture(Vec2 from, Vec2 to, std::string_view address) {
    Launch({{}, from, to}, services_.settings.resourceCount, address);
}

RunningFlow FlyResourceController::FlyWithCustomFlyResource(Node& token, ResourceId resource, Vec2 from, Vec2 to) {
    token.MoveTo(services_.interface.iconFlyResourceContainer);
    return flights_.Start(FlyTask(token, {resource, from, to}, 0, [token = Handle(token)] {
        if (token) token->Remove();
    }));
}

RunningFlow FlyResourceController::FlyFromWithCustomFlyResource(Node& token, ResourceId resource, Vec2 from) {
    return FlyWithCustomFlyResource(token, resource, from, GetDefaultResourceDestination(resource));
}

void FlyResourceController::Launch(Route route, int count, std::string_view icon, std::string_view background) {
    if (flights_.HasEnded()) return;
    auto& settings = services_.settings;
    auto& pool = background.empty() ? icons_ : iconsWithBackground_;
    for (int i = 0; i < count; ++i) {
        auto& view = pool.Take();
        view.Get<Image>().Set(background.empty() ? icon : background);
        if (!background.empty()) view.Find<Image>("Icon").Set(icon);
        const float delay =
            static_cast<float>(i) * settings.resourceDelay + settings.resourceDelayRandom * Random::Range(0.f, 1.f);
        flights_.Start(FlyTask(view, route, delay, [&pool, &view] { pool.GiveBack(view); }));
    }
}

Flow<> FlyResourceController::FlyTask(Node& icon, Route route, float delay, std::function<void()> arrive) {
    const auto flying = TakeOff();
    auto& place = icon.place;
    icon.SetStagePoint(route.from);
    place.scale = {};
    const auto sounds = services_.audio.GetDefaultResourceAudioKey(route.resource);
    auto& settings = services_.settings;
    Sequence flight;
    auto addLeg = [&](Vec2 to, float fromScale, float toScale, float seconds, Ease ease) {
        flight.Then(Animate(icon, place.position, place.position + to - route.from, seconds, {.ease = ease}))
            .With(Animate(icon, place.scale, {fromScale, fromScale}, {toScale, toScale}, seconds, {.ease = ease}));
    };
    flight.Pause(delay).Call([&] { services_.audio.Play(sounds.spawnAudioSample); });
    addLeg(ScatterPoint(route), settings.fromScale, settings.scatterScale, settings.scatterDuration,
           settings.scatterEase);
    flight.Call([&] { services_.audio.Play(sounds.flyAudioSample); });
    addLeg(route.to, settings.scatterScale, settings.endScale, settings.flyDuration, settings.flyEase);
    if (!co_await flight) co_return;
    arrive();
    if (auto* bar = FindBar(KindOf(route.resource)); bar && bar->StageBounds().Contains(route.to))
        Swell(bar->Find("Icon"));
    services_.audio.Stop(sounds.collectAudioSample);
    services_.audio.Play(sounds.collectAudioSample);
}

// Returns the point to which an icon jumps first: near its start, away from the destination and to either side.
Vec2 FlyResourceController::ScatterPoint(const Route& route) const {
    auto& settings = services_.settings;
    const Vec2 way = route.from - route.to;
    const Vec2 back = way.Length() > 0.00001f ? way / way.Length() : Vec2();
    const float away = settings.scatterReverseDirectionSize * Random::Range(0.f, 1.f);
    const float aside = settings.scatterPerpendicularSize * (1 - 2 * Random::Range(0.f, 1.f));
    return route.from + back * away + Vec2{-back.y, back.x} * aside;
}

Vec2 FlyResourceController::GetDefaultResourceDestination(ResourceId resource) const {
    if (auto point = FindDestination(resource)) return *point;
    Log::Info("FlyResourceController", "FlyResource {} <color=red>{}</color>", resource, "nothing here counts it");
    return {};
}

std::optional<Vec2> FlyResourceController::FindDestination(ResourceId resource) const {
    auto firstRow = [this](auto... rows) {
        std::optional<Vec2> point;
        ((point = point ? point : services_.hud.PointOf(rows)), ...);
        return point;
    };
    auto counterOr = [&](std::string_view counter, auto... rows) {
        auto shown = services_.anchors.Find(counter);
        return shown ? MiddleOf(*shown) : firstRow(rows...);
    };
    auto orInventory = [&](std::optional<Vec2> point) {
        return point ? point : firstRow(HudRows::INVENTORY, HudRows::ADVISORS);
    };
    using enum ResourceKind;
    const auto kind = KindOf(resource);
    auto* bar = FindBar(kind);
    switch (kind) {
        case Coin:
        case EventCoin:
        case Crystal:
            return bar ? std::optional(MiddleOf(bar->Find("Icon"))) : std::nullopt;
        case Hammer:
        case Potion:
        case SummoningCrystal:
            return bar && bar->Active() ? MiddleOf(bar->Find("Icon")) : orInventory(firstRow(HudRows::HUB));
        case CoinPack:
            return firstRow(HudRows::SHOP);
        case SkipTicket:
            return counterOr(FlyTargets::SKIP_TICKETS, HudRows::SHOP);
        case QuestCoin:
            return counterOr(FlyTargets::QUEST_POINTS, HudRows::DAILY_REWARDS);
        case EventBook:
            return firstRow(HudRows::UPGRADES);
        case Pickaxe:
            return orInventory(counterOr(FlyTargets::PICKAXES, HudRows::LOST_TREASURES));
        case Multiplier:
            return orInventory(counterOr(FlyTargets::MULTIPLIER));
        case EventToken:
            return firstRow(HudRows::ROYAL_MACHINE);
        default:
            return orInventory({});
    }
}

Node* FlyResourceController::FindBar(ResourceKind kind) const {
    kind = CounterOf(kind, services_.map);
    Node* found = nullptr;
    services_.interface.currencyContainer.ForEach<CurrencyBar>([&](CurrencyBar& bar) {
        auto* storage = bar.Storage();
        if (!found && storage && KindOf(storage->Resource()) == kind) found = &bar.node;
    });
    return found;
}

}  // namespace mapwright
