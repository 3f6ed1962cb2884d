#pragma once

namespace mapwright {

class AnalyticsManager;
class Anchors;
class Buildings;
class ConnectionsService;
class DragCamera;
class FlyResourceController;
class GuideCanvas;
class HandHintService;
class Input;
class Map;
class MapSectors;
class MapUserInput;
class Navigator;
class OpenHexCommand;
class PopupsController;
class SaveService;
class Scenes;
class Signals;
class TryUnlockSectorCommand;
struct UiHierarchyProvider;
class UpgradeBuildingCommand;
class WalletService;

// The services that lessons use.
struct LessonServices {
    Navigator& navigator;
    Anchors& anchors;
    GuideCanvas& guideCanvas;
    HandHintService& hands;
    Input& input;
    UiHierarchyProvider& interface;
    PopupsController& popups;
    DragCamera& camera;
    MapUserInput& mapInput;
    Map& map;
    MapSectors& sectors;
    Buildings& buildings;
    ConnectionsService& connections;
    Signals& signals;
    WalletService& wallet;
    SaveService& saves;
    AnalyticsManager& analytics;
    FlyResourceController& flights;
    const Scenes& scenes;
    OpenHexCommand& openHex;
    TryUnlockSectorCommand* unlockSector;  // only on the main map
    UpgradeBuildingCommand& upgrades;
};

}  // namespace mapwright
