#include "shell/overlays/WorldSpaceUI.h"

#include "engine/flow/Loop.h"
#include "engine/math/Ease.h"
#include "shell/view/ScreenDrawing.h"

namespace mapwright {
namespace {

constexpr double gainSeconds = 1, gainsJoinWithin = 0.3;
constexpr float gainHeight = 100;

}  // namespace

WorldSpaceUI::WorldSpaceUI(UiHierarchyProvider& interface, const DragCamera& camera, Cities& cities,
                           const WalletService& wallet, LabelPainter& labels)
    : node_(interface.worldCanvas.AddChild("WorldSpaceUI")), camera_(camera), labels_(labels) {
    node_.Add<ScreenDrawing>([this](Painter& painter) { Draw(painter); });
    interface.worldCanvas.AddChild("Gains").Add<ScreenDrawing>([this](Painter& painter) { DrawGains(painter); });
    sold_ = cities.Sold.Connect([this, &wallet](const City& city, Amount coins) {
        ShowGain(hexLayout.HexToPixel3(city.building->hex), wallet.Coin().Resource(), coins);
    });
}

float WorldSpaceUI::CalculateScale() const { return camera_.BaseOrthographicSize() / camera_.OrthographicSize(); }

LabelDetail WorldSpaceUI::Detail() const { return camera_.IsFar() ? LabelDetail::Far : LabelDetail::Middle; }

// Gains in quick succession at one place are added up.
void WorldSpaceUI::ShowGain(Vec3 place, ResourceId resource, Amount amount, std::string_view note) {
    const double now = Loop::Current().Seconds();
    ForgetOldGains(now);
    for (auto& gain : gains_)
        if (gain.place == place && gain.resource == resource && gain.start + gainsJoinWithin > now) {
            gain.amount = AddSaturated(gain.amount, amount);
            return;
        }
    gains_.push_back({place, resource, amount, std::string(note), now});
}

void WorldSpaceUI::ForgetOldGains(double now) {
    std::erase_if(gains_, [=](auto& gain) { return gain.start + gainSeconds <= now; });
}

Node& WorldSpaceUI::RegisterExternalUi(std::function<Vec3()> place) {
    auto& holder = node_.AddChild("ExternalUi");
    holder.place.anchorMin = holder.place.anchorMax = {0, 0};
    auto follow = [this, &holder, place = std::move(place)] {
        holder.place.position = CalculatePosition(place());
        holder.place.scale = Vec2{1, 1} * CalculateScale();
        holder.SetActive(LabelFrame::IsNearScreen(holder.place.position, camera_.MainCamera().screen));
    };
    follow();
    // At the end of the frame, because the camera has moved by then.
    holder.LifeScope().Add(Loop::Current().On(StepPhase::EndOfFrame, follow));
    return holder;
}

LabelFrame WorldSpaceUI::BeginFrame(Painter& painter) {
    now_ = Loop::Current().Seconds();
    const float scaleBefore = std::exchange(scale_, CalculateScale());
    const Vec2 origin = CalculatePosition({});
    return {.painter = painter,
            .number = ++frame_,
            .now = now_,
            .detail = Detail(),
            .groundToScreen = {CalculatePosition({1, 0, 0}) - origin, CalculatePosition({0, 0, 1}) - origin, origin},
            .up = CalculatePosition({0, 1, 0}) - origin,
            .screen = camera_.MainCamera().screen,
            .scale = scale_,
            .isZooming = scale_ != scaleBefore};
}

void WorldSpaceUI::Draw(Painter& painter) {
    auto frame = BeginFrame(painter);
    for (auto* source : sources_) source->AddLabels(frame);
}

void WorldSpaceUI::DrawGains(Painter& painter) {
    ForgetOldGains(now_);
    for (auto& gain : gains_)
        if (const Vec2 point = CalculatePosition(gain.place);
            LabelFrame::IsNearScreen(point, camera_.MainCamera().screen))
            painter.Within({{scale_, 0}, {0, scale_}, point}, [&] { Draw(painter, gain); });
}

void WorldSpaceUI::Draw(Painter& painter, const Gain& gain) {
    const auto time = static_cast<float>((now_ - gain.start) / gainSeconds);
    painter.WithAlpha(1 - time, [&] {
        painter.Within(Transform::Move({0, gainHeight * Easing()(time)}),
                       [&] { labels_.DrawGain(painter, gain.resource, gain.amount, gain.note); });
    });
}

}  // namespace mapwright
