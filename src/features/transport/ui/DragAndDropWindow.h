#pragma once
#include "features/transport/Transport.h"
#include "features/transport/ui/DragAndDropWindowList.h"
#include "features/transport/ui/MapPortSettings.h"
#include "services/audio/IAudioService.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/HandHintService.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// What lessons point at while the window is open.
namespace TransportAnchors {
inline constexpr std::string_view FIRST_STORED = "transport_first_stored_cell";
inline constexpr std::string_view FIRST_EMPTY = "transport_first_empty_cell";  // of the sending list
inline constexpr std::string_view LAST_EMPTY = "transport_last_empty_cell";
}  // namespace TransportAnchors

// The window in which players choose what a station or a port sends: they drag goods from its storage to the sending
// list and back, or tap them and then the other list.
class DragAndDropWindow : public Window {
public:
    struct Data {
        const Building* building = nullptr;  // without one, the window is only a sample
        std::string headerKey, bodyKey;      // of its explanation
    };
    struct Services {
        Transport& transport;
        const ResourceSettingsProvider& resources;
        Navigator& navigator;
        HandHintService& hands;
        Anchors& anchors;
        IAudioService& audio;
        const GuideStatus& guides;
        const KwoWrapperGameConfig& config;
    };

    void SetData(Data given) { data = std::move(given); }

    const DragAndDropWindowList& StorageList() const { return storageList_; }
    const DragAndDropWindowList& SendingList() const { return sendingList_; }

protected:
    DragAndDropWindow(Node& view, const Services& services, BuildingTypes kind, std::string_view guide);

    void OnFocus() override;
    void OnBlur() override;

    const Services services;
    Data data;

private:
    struct Selection {
        ResourceId resource;
        DragAndDropWindowList* to;
        Handle<Node> cell;
    };

    void Listen(DragAndDropWindowList& from, DragAndDropWindowList& to);
    void Redraw();
    void PlaceAnchors();

    void Select(ResourceId resource, DragAndDropWindowList& from, DragAndDropWindowList& to);
    void ClearSelection();
    void PickUp(Vec2 point);
    Flow<> Swing();
    void Drop(const Node* under);
    void MoveResource();

    Flow<> SetupWindowHint();
    void TryShowHint(const std::vector<ResourceId>& resources);

    BuildingTypes kind_;
    std::string_view guide_;
    DragAndDropWindowList storageList_, sendingList_;
    Node& draggedResource_;
    StorageAdapter* storageAdapter_ = nullptr;
    std::optional<Selection> selection_;
    Hand hand_;
    Scope anchored_;
};

class RailroadWindow : public DragAndDropWindow {
public:
    RailroadWindow(Node& view, const Services& services);
    static Data Sample() { return For(nullptr); }
    static Data For(const Building* station);
};

// Shows the port and its boat in the colour of their pair.
class PortWindow : public DragAndDropWindow {
public:
    PortWindow(Node& view, const Services& services, const MapPortSettings& settings);
    static Data Sample() { return For(nullptr); }
    static Data For(const Building* port);

protected:
    void OnFocus() override;

private:
    const MapPortSettings& settings_;
};

}  // namespace mapwright
