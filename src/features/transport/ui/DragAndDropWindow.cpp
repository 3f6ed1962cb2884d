#include "features/transport/ui/DragAndDropWindow.h"

#include "features/transport/goods/TransportTexts.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/SoundIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

DragAndDropWindow::DragAndDropWindow(Node& view, const Services& services, BuildingTypes kind, std::string_view guide)
    : Window(view),
      services(services),
      kind_(kind),
      guide_(guide),
      storageList_(view.Find("StorageList"), services.resources),
      sendingList_(view.Find("SendingList"), services.resources),
      draggedResource_(view.Find("DraggedResource")) {}

void DragAndDropWindow::OnFocus() {
    storageList_.Clear();
    sendingList_.Clear();
    StartOnClick(focused, {&node.Find<Button>("Info")}, [this] {
        return services.navigator.Show<GenericMessageWindow>(GenericMessageWindow::Data{data.headerKey, data.bodyKey});
    });
    if (!data.building) return;
    storageAdapter_ = data.building->Type() == kind_ ? services.transport.StorageAdapterOf(*data.building) : nullptr;
    if (!storageAdapter_) return Close();

    Redraw();
    focused.Add(storageAdapter_->Change.Connect([this] { Redraw(); }));
    Listen(storageList_, sendingList_);
    Listen(sendingList_, storageList_);
    focused.Add(node.GetStage().Pressed.Connect([this] { ClearSelection(); }));
    focused.Start(SetupWindowHint());
}

void DragAndDropWindow::OnBlur() {
    ClearSelection();
    hand_ = {};
    anchored_ = Scope();
}

void DragAndDropWindow::Listen(DragAndDropWindowList& from, DragAndDropWindowList& to) {
    focused.Add(from.Clicked.Connect([this, &from, &to](ResourceId resource) { Select(resource, from, to); }));
    focused.Add(from.Dragged.Connect([this, &from, &to](ResourceId resource, const TouchEvent& touch) {
        if (touch.kind == TouchKind::DragBegin) {
            Select(resource, from, to);
            return PickUp(touch.finger.position);
        }
        if (!selection_ || selection_->resource != resource) return;
        if (touch.kind == TouchKind::Drag)
            draggedResource_.SetStagePoint(touch.finger.position);
        else
            Drop(touch.finger.cancelled ? nullptr : touch.under);
    }));
    focused.Add(to.AddOverlay().Get<Button>().Touched.Connect([this](const TouchEvent& touch) {
        if (touch.kind == TouchKind::Press && selection_) MoveResource();
    }));
}

void DragAndDropWindow::Redraw() {
    std::vector<PriceAward> stored, sent;
    auto& building = storageAdapter_->Owner();
    // Goods that producers bring come first, because a lesson points at the first slot.
    for (auto [resource, producers] : storageAdapter_->GetPotentialResource())
        if (auto* storage = building.FindByResource(resource)) stored.push_back({resource, storage->Count()});
    for (auto* storage : building.storages)
        if (!storage->Empty() && std::ranges::count(stored, storage->Resource(), &PriceAward::currency) == 0)
            stored.push_back({storage->Resource(), storage->Count()});
    for (auto& [resource, units] : storageAdapter_->ToSendResource()) sent.push_back({resource, units.GetItemsCount()});
    storageList_.Show(stored);
    sendingList_.Show(sent);
    if (selection_ && !selection_->cell) ClearSelection();
    PlaceAnchors();
}

void DragAndDropWindow::PlaceAnchors() {
    anchored_ = Scope();
    auto add = [this](std::string_view name, Node& target) {
        anchored_.Add(services.anchors.Add(std::string(name), target));
    };
    if (!storageList_.Cells().empty()) add(TransportAnchors::FIRST_STORED, *storageList_.Cells().front().node);
    add(TransportAnchors::FIRST_EMPTY, *sendingList_.EmptyCells().front());
    add(TransportAnchors::LAST_EMPTY, *sendingList_.EmptyCells().back());
}

void DragAndDropWindow::Select(ResourceId resource, DragAndDropWindowList& from, DragAndDropWindowList& to) {
    ClearSelection();
    selection_ = {resource, &to, from.Find(resource)};
    selection_->cell->Find("Selection").SetActive(true);
    to.AddOverlay().SetActive(true);
    Animate(to.AddOverlay(), to.AddOverlay().alpha, 0, 1, 0.15f);
}

void DragAndDropWindow::ClearSelection() {
    if (!selection_) return;
    if (auto& cell = selection_->cell) {
        cell->Find("Selection").SetActive(false);
        cell->Find("Icon").alpha = 1;
    }
    selection_->to->AddOverlay().SetActive(false);
    draggedResource_.SetActive(false);
    selection_.reset();
}

void DragAndDropWindow::PickUp(Vec2 point) {
    auto& icon = selection_->cell->Find("Icon");
    icon.alpha = 0.3f;
    draggedResource_.Get<Image>().Set(icon.Get<Image>().picture);
    draggedResource_.SetActive(true);
    draggedResource_.SetStagePoint(point);
    Animate(draggedResource_, draggedResource_.place.scale, {1, 1}, {2.5f, 2.5f}, 1, {.ease = Ease::OutElastic});
    draggedResource_.ActiveScope().Start(Swing());
    services.audio.Play(Constants::Sound::Buildings::LINE_CREATE);
}

// Tilts the dragged goods while the finger moves sideways.
Flow<> DragAndDropWindow::Swing() {
    auto& place = draggedResource_.place;
    place.rotation = 0;
    for (float before = place.position.x;; before = place.position.x) {
        co_await NextFrame();
        place.rotation = Lerp(place.rotation, std::clamp((before - place.position.x) * 1.2f, -28.f, 28.f), 0.2f);
    }
}

void DragAndDropWindow::Drop(const Node* under) {
    if (under == &selection_->to->AddOverlay())
        MoveResource();
    else
        ClearSelection();
}

void DragAndDropWindow::MoveResource() {
    const auto moved = *selection_;
    ClearSelection();
    hand_ = {};
    if (moved.to == &storageList_)
        storageAdapter_->MoveAllToModelFromSendStorage(moved.resource);
    else
        storageAdapter_->MoveAllToSendFromModelStorage(moved.resource);
    services.audio.Play(Constants::Sound::Buildings::LINE_SET);
    if (auto* cell = moved.to->Find(moved.resource)) {
        auto& icon = cell->Find("Icon");
        Animate(icon, icon.place.scale, {1.9f, 1.9f}, {1, 1}, 0.3f, {.ease = Ease::OutBack});
    }
}

Flow<> DragAndDropWindow::SetupWindowHint() {
    while (true) {
        co_await Seconds(services.config.portWindowHintDelay);
        if (const auto resources = storageAdapter_->GetHintResources(); resources.empty())
            hand_ = {};
        else
            TryShowHint(resources);
    }
}

void DragAndDropWindow::TryShowHint(const std::vector<ResourceId>& resources) {
    if (hand_.View() || !services.guides.IsGuideComplete(guide_) || node.GetStage().input.FingerCount() > 0) return;
    auto source = std::ranges::find_if(storageList_.Cells(), [&](auto& cell) {
        return std::ranges::count(resources, cell.resource) > 0 && IsShown(cell.node);
    });
    if (source == storageList_.Cells().end()) return;
    hand_ = services.hands.ShowDragHand(source->node->StagePoint(), sendingList_.EmptyCells().front()->StagePoint(),
                                        {.destroyOnTap = true});
    hand_.View()->MoveTo(node.Find("HandContainer"), Node::Keep::GlobalPlace);
}

RailroadWindow::RailroadWindow(Node& view, const Services& services)
    : DragAndDropWindow(view, services, BuildingTypes::RailroadStation, RAILROAD_GUIDE) {}

DragAndDropWindow::Data RailroadWindow::For(const Building* station) {
    using namespace Constants::Localization::RailroadWindow;
    return {station, std::string(RAILROAD_INFO_WINDOW_HEADER), std::string(RAILROAD_INFO_WINDOW_BODY)};
}

PortWindow::PortWindow(Node& view, const Services& services, const MapPortSettings& settings)
    : DragAndDropWindow(view, services, BuildingTypes::Port, PORT_GUIDE), settings_(settings) {}

DragAndDropWindow::Data PortWindow::For(const Building* port) {
    using namespace Constants::Localization::PortWindow;
    return {port, std::string(PORT_INFO_WINDOW_HEADER), std::string(PORT_INFO_WINDOW_BODY)};
}

void PortWindow::OnFocus() {
    auto* port = data.building ? services.transport.ports.Find(*data.building) : nullptr;
    auto& variant = settings_.variants[port ? settings_.IndexOf(*port) : 0];
    node.Find<Image>("StorageList/Picture").Set(variant.portSprite);
    node.Find<Image>("SendingList/Picture").Set(variant.shipSprite);
    DragAndDropWindow::OnFocus();
}

}  // namespace mapwright
