#include "features/tutorials/TransportLesson.h"

#include "engine/base/Random.h"
#include "features/transport/ui/DragAndDropWindow.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/economy/ChangeTransferIntervalCommand.h"

namespace mapwright {
namespace {

// Returns the nearest open building that can draw a line to the stop, the first of equals; nullptr if there is none.
Building* GetClosestBuilding(const Map& map, Buildings& buildings, const Building& stop, auto isWanted) {
    Building* closest = nullptr;
    for (auto& building : buildings.All()) {
        if (&building == &stop || !building.open || building.connectable.maxOutTransfersCount == 0 ||
            !isWanted(building))
            continue;
        if (closest && building.hex.Distance(stop.hex) >= closest->hex.Distance(stop.hex)) continue;
        if (!IsConnectionIntersected(map, buildings, stop, building)) closest = &building;
    }
    return closest;
}

}  // namespace

// --- Where

bool LessonSite::Choose(const std::vector<TransportSite>& sites) {
    if (isWaiting_ || sites.empty()) return false;
    for (auto& site : sites)
        if (site.closestProductionBuilding->connectable.isConnectEnabled) {
            chosen = site;
            return true;
        }
    scope_.Start(WaitForValidConnectionState(*Random::Pick(sites).closestProductionBuilding));
    return false;
}

Flow<> LessonSite::WaitForValidConnectionState(const Building& sender) {
    isWaiting_ = true;
    co_await Until([&] { return sender.connectable.isConnectEnabled; });
    isWaiting_ = false;
    Repaired.Raise();
}

void RailroadLessonSite::MeasureScreen(const DragCamera& camera) {
    const auto& eye = camera.MainCamera();
    screenWorldSpaceWidth_ = (eye.ScreenToGround({eye.screen.x, 0}) - eye.ScreenToGround({0, 0})).SquaredLength();
}

bool RailroadLessonSite::Find() {
    std::vector<TransportSite> sites;
    for (auto& [index, line] : railroads_.Railroads())
        for (auto& segment : line.Segments()) {
            if (!segment.start->IsStation() || !segment.end->IsStation() || !segment.IsCompleted()) continue;
            auto& station = *segment.start->building;
            auto* sender =
                GetClosestBuilding(map_, buildings_, station, [](auto& each) { return !each.kind->isWarehouse; });
            if (sender && (hexLayout.HexToPixel3(sender->hex) - segment.start->Position()).SquaredLength() <=
                              screenWorldSpaceWidth_)
                sites.push_back({&station, sender, &segment});
        }
    return Choose(sites);
}

bool PortLessonSite::Find() {
    std::vector<TransportSite> sites;
    for (auto& port : ports_.Ports()) {
        if (!port.building.open || port.IsReceivingPort() || !sectors_.IsUnlocked(port.SectorToOpen())) continue;
        const auto isInSector = [&](auto& each) {
            return map_.At(each.hex).sector == map_.At(port.building.hex).sector;
        };
        if (auto* sender = GetClosestBuilding(map_, buildings_, port.building, isInSector))
            sites.push_back({&port.building, sender});
    }
    return Choose(sites);
}

// --- The steps

Flow<> TransportLesson::MoveCameraToFutureConnection(const Building& one, const Building& other) {
    constexpr float padding = 2;
    const auto interface = lesson_.LockUiStep();
    const auto input = lesson_.LockMapInput(MapUserInput::nowhere);  // a window that opened now couldn't be closed
    const std::array places{hexLayout.HexToPixel3(one.hex), hexLayout.HexToPixel3(other.hex)};
    const float size = camera_.TryClampSize(camera_.CalculateSizeForBoundVisibility(places, padding));
    co_await camera_.ForceMoveCameraToHexTween(FractionalHex(one.hex).HexLerp(other.hex, 0.5));
    if (size > camera_.OrthographicSize()) co_await camera_.SetCameraSizeTween(size, 0.5f);
}

Flow<bool> TransportLesson::ShowConnectHint(const Building& from, const Building& to) {
    const auto input = lesson_.LockMapInput(to.hex, from.hex);
    const auto interface = lesson_.LockUiStep();
    const auto camera = lesson_.LockCameraMove();
    const auto hand = lesson_.ShowConnectionHand(from.hex, to.hex);
    lesson_.nextStep = 1;
    co_return co_await lesson_.WaitForConnectionCreated(from.hex, to.hex);
}

LambdaDisposable TransportLesson::AddResource(Building& stop, const ResourceStorage* goods) {
    AddCustomTransferInterval(stop, std::numeric_limits<float>::max());
    if (auto* storage = goods ? stop.FindByResource(goods->Resource()) : nullptr) storage->Add(1);
    return LambdaDisposable([this, &stop] { RemoveCustomTransferInterval(stop, bonuses_); });
}

Flow<> TransportLesson::ShowTapAndDrag(const Building& stop, KeptText emptyCellAnchor, std::size_t kinds) {
    const auto isSending = [&] { return transport_.StorageAdapterOf(stop)->ToSendResource().size() >= kinds; };
    const auto camera = lesson_.LockCameraMove();
    while (const auto window = co_await ShowTapOnStop(stop)) {
        const auto isClosed = [&] { return !navigator_.IsControllerActiveInHistory<DragAndDropWindow>(); };
        if (co_await Any(ShowDragAndDropHint(*window, emptyCellAnchor, isSending), Until(isClosed)) == 0) break;
    }
}

Flow<std::shared_ptr<DragAndDropWindow>> TransportLesson::ShowTapOnStop(const Building& stop) {
    const auto input = lesson_.LockMapInput(stop.hex);
    const auto interface = lesson_.LockUiStep();
    const auto hand = lesson_.ShowTapHandOnHex(stop.hex);
    co_await Until([this] { return navigator_.IsControllerActiveInHistory<DragAndDropWindow>(); });
    co_return navigator_.TryGetControllerInHistory<DragAndDropWindow>();
}

Flow<> TransportLesson::ShowDragAndDropHint(DragAndDropWindow& window, KeptText emptyCellAnchor,
                                            std::function<bool()> isDone) {
    const auto emptyCell = co_await anchors_.Await(std::string(emptyCellAnchor));
    const auto resourceCell = anchors_.Find(TransportAnchors::FIRST_STORED);
    if (!emptyCell || !resourceCell) co_return;

    const auto interface = lesson_.LockUiStep(
        resourceCell, {.alsoAllowed = {window.SendingList().AddOverlay()}, .hole = window.node.Find("Panel")});
    const auto map = lesson_.LockMapInput(MapUserInput::nowhere);  // touches beside the goods pass through the window
    const auto hand = lesson_.ShowDragHand(resourceCell, emptyCell);
    co_await Until([&] { return isDone() || !resourceCell; });
}

}  // namespace mapwright
