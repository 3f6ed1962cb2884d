#include "features/transport/ui/DragAndDropWindow.h"

#include "TransportGame.h"
#include "features/transport/ui/RailroadStationGuideWindow.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DragAndDropWindowTest : public TransportGame {
protected:
    void TapOn(const Building& building) {
        LookAt(building.hex);
        tester.Tap(PointOf(building.hex));
        tester.Run(0.5f);
    }
    DragAndDropWindow& Opened() { return *Get<Navigator>().TryGetTopScreen<DragAndDropWindow>(); }
    // Opens the window of a station whose track is closed, so that no train takes anything away.
    Building& OpenIdleStation(Amount held) {
        Enter(trainLevel, 1);
        auto& station = *FirstSegment().end->building;
        station.FindByResource(Goods(0))->Add(held);
        TapOn(station);
        return station;
    }

    static std::vector<std::string> CountsOf(const DragAndDropWindowList& list) {
        std::vector<std::string> counts;
        for (auto& cell : list.Cells()) counts.push_back(cell.node->Find<Text>("Count").text);
        return counts;
    }
    static Vec2 FirstOf(const DragAndDropWindowList& list) { return list.Cells().at(0).node->StagePoint(); }
    static Vec2 RoomIn(const DragAndDropWindowList& list) { return list.EmptyCells().at(0)->StagePoint(); }
    bool IsHandShown() { return !Opened().node.Find("HandContainer").Children().empty(); }
    void Hold(Vec2 from, Vec2 to) {
        application.input.Press(0, from);
        tester.Run(0.05f);
        application.input.Move(0, to);
        tester.Run(0.05f);
    }
};

TEST_F(DragAndDropWindowTest, GoodsGoFromAProducerByTrainToTheCity) {
    Enter(trainLevel, 2);
    auto& factory = BuildingCalled("syrup_factory");
    factory.generator->out->Add(1, factory.id);
    Connect(*FirstSegment().end->building, BuildingCalled("city"));
    Connect(factory, Station());
    TapOn(Station());
    tester.Drag(FirstOf(Opened().StorageList()), RoomIn(Opened().SendingList()));
    tester.Tap("Close");

    auto& coins = Get<WalletService>().Coin();
    RunUntil([&, before = coins.Count()] { return coins.Count() > before; });
}

TEST_F(DragAndDropWindowTest, ADragMovesAllOfAKindThereAndBackAndOnlyOntoTheOtherList) {
    auto& station = OpenIdleStation(12345);
    auto &stored = Opened().StorageList(), &sent = Opened().SendingList();
    tester.Drag(FirstOf(stored), RoomIn(stored));
    EXPECT_THAT(CountsOf(stored), ElementsAre("12.3K"));
    EXPECT_FALSE(tester.CanSee("AddOverlay") || tester.CanSee("DraggedResource"));

    tester.Drag(FirstOf(stored), RoomIn(sent));
    EXPECT_THAT(CountsOf(stored), IsEmpty());
    EXPECT_THAT(CountsOf(sent), ElementsAre("12.3K"));
    EXPECT_TRUE(AdapterOf(station).IsSelected(Goods(0)));

    tester.Drag(FirstOf(sent), RoomIn(stored));
    EXPECT_THAT(CountsOf(sent), IsEmpty());
    EXPECT_EQ(station.FindByResource(Goods(0))->Count(), 12345);
}

TEST_F(DragAndDropWindowTest, ATapSelectsAndAPressOnTheOtherListMoves) {
    auto& station = OpenIdleStation(5);
    auto &stored = Opened().StorageList(), &sent = Opened().SendingList();
    tester.Tap(FirstOf(stored));
    EXPECT_TRUE(sent.AddOverlay().Active());
    tester.Tap(tester.Find("HowTo").StagePoint());
    tester.Tap(RoomIn(sent));
    EXPECT_FALSE(AdapterOf(station).IsSelected(Goods(0)));

    tester.Tap(FirstOf(stored));
    tester.Tap("Info");
    tester.Run(0.5f);
    EXPECT_EQ(Get<Navigator>().TryGetTopScreen<GenericMessageWindow>()->node.Find<Text>("Title").text, "Railway");
    tester.Tap("Close");
    tester.Run(0.5f);
    EXPECT_FALSE(sent.AddOverlay().Active());

    tester.Tap(FirstOf(stored));
    tester.Tap(RoomIn(sent));
    EXPECT_THAT(CountsOf(sent), ElementsAre("5"));
}

TEST_F(DragAndDropWindowTest, HeldGoodsFollowTheFingerWhileMoreComeAndAreLetGoWhenNoneAreLeft) {
    auto& station = OpenIdleStation(1);
    auto &stored = Opened().StorageList(), &sent = Opened().SendingList();
    Hold(FirstOf(stored), RoomIn(sent));
    station.FindByResource(Goods(0))->Add(1);
    station.FindByResource(Goods(1))->Add(7);
    tester.Run(1.1f);
    auto& held = tester.Find("DraggedResource");
    EXPECT_LT((held.StagePoint() - RoomIn(sent)).Length(), 1);
    EXPECT_FLOAT_EQ(held.place.scale.x, 2.5f);
    application.input.Release(0);
    tester.Run(0.1f);
    EXPECT_THAT(CountsOf(sent), ElementsAre("2"));

    Hold(FirstOf(stored), RoomIn(sent));
    station.FindByResource(Goods(1))->Remove(7);
    application.input.Release(0);
    tester.Run(0.1f);
    EXPECT_FALSE(held.Active());
    EXPECT_THAT(CountsOf(sent), ElementsAre("2"));
}

TEST_F(DragAndDropWindowTest, EmptyCellsFillTheRowAndNeverStandAlone) {
    auto& station = OpenIdleStation(0);
    std::size_t kinds = 0;
    for (auto [cells, empty] : {std::pair{0u, 6u}, {4, 2}, {5, 7}, {6, 6}, {11, 7}}) {
        for (; kinds < cells; ++kinds) station.FindByResource(Goods(kinds))->Add(1);
        auto& list = Opened().StorageList();
        EXPECT_EQ(list.Cells().size(), cells);
        EXPECT_EQ(list.EmptyCells().size(), empty) << cells;
        if (cells > 0) EXPECT_LT(list.Cells().back().node->Index(), list.EmptyCells().front()->Index());
    }
}

TEST_F(DragAndDropWindowTest, AFingerScrollsALongListAndPicksUpWhereItRestsOrNothingIsLeftToScroll) {
    auto& station = OpenIdleStation(0);
    for (std::size_t kind = 0; kind < 14; ++kind) station.FindByResource(Goods(kind))->Add(1);
    tester.Run(0.1f);
    auto &stored = Opened().StorageList(), &sent = Opened().SendingList();
    auto& scroll = Opened().node.Find<ScrollView>("StorageList/Scroll");
    const auto first = FirstOf(stored);
    tester.Drag(first, first + Vec2{0, 140}, 0.3f);
    EXPECT_GT(scroll.Offset().y, 100);
    EXPECT_EQ(stored.Cells().size(), 14u);

    const auto last = stored.Cells().back().node->StagePoint();
    application.input.Press(0, last);
    tester.Run(0.3f);
    Hold(last, RoomIn(sent));
    application.input.Release(0);
    tester.Run(0.1f);
    EXPECT_EQ(sent.Cells().size(), 1u);

    scroll.SetOffset({});
    tester.Drag(FirstOf(stored), RoomIn(sent));
    EXPECT_EQ(sent.Cells().size(), 2u);
}

TEST_F(DragAndDropWindowTest, AHandShowsTheDragWhileNoFingerIsDown) {
    OpenIdleStation(3);
    EXPECT_FALSE(IsHandShown());
    tester.Run(1.2f);
    EXPECT_TRUE(IsHandShown());
    EXPECT_EQ(Get<Anchors>().Find(TransportAnchors::FIRST_STORED)->StagePoint(), FirstOf(Opened().StorageList()));
    EXPECT_EQ(Get<Anchors>().Find(TransportAnchors::FIRST_EMPTY)->StagePoint(), RoomIn(Opened().SendingList()));

    Hold(FirstOf(Opened().StorageList()), RoomIn(Opened().SendingList()));
    tester.Run(2);
    EXPECT_FALSE(IsHandShown());
    application.input.Release(0);
    tester.Run(2);
    EXPECT_FALSE(IsHandShown()) << "nothing is left to send";
}

TEST_F(DragAndDropWindowTest, APortOffersWhatAProducerWillBringAndShowsItsPairsColour) {
    Enter(boatLevel, 1);
    auto& bakery = BuildingCalled("flour_factory");
    // A goal that asks for a port shows the one of the first pair.
    EXPECT_EQ(OutgoingPort().building.data->buildingImage, Get<MapPortSettings>().variants.at(0).portSprite);
    for (auto& port : Get<MapPortService>().Ports()) {
        if (port.IsReceivingPort()) continue;
        port.building.FindByResource(Goods(0))->Add(7);
        if (&port == &OutgoingPort()) Connect(bakery, port.building);
        TapOn(port.building);
        EXPECT_EQ(tester.Find("SendingList/Picture").Get<Image>().picture.Address(),
                  Get<MapPortSettings>().variants.at(port.SectorToOpen() - 2).shipSprite);
        if (&port == &OutgoingPort()) {
            EXPECT_THAT(CountsOf(Opened().StorageList()), ElementsAre("0", "7"));
            tester.Drag(FirstOf(Opened().StorageList()), RoomIn(Opened().SendingList()));
            EXPECT_THAT(CountsOf(Opened().SendingList()), ElementsAre("0"));
            EXPECT_TRUE(port.storageAdapter.IsSelected(bakery.data->producedResource));
        }
        tester.Tap("Close");
        tester.Run(0.5f);
    }

    Scope scope;
    scope.Start(Get<Navigator>().Show<RailroadWindow>(RailroadWindow::For(&OutgoingPort().building)));
    tester.Run(0.5f);
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
}

TEST_F(DragAndDropWindowTest, TheStationGuideShowsTheSectorsGoodsAndCanBeClosedAfterASecond) {
    Enter(trainLevel, 2);
    Scope scope;
    scope.Start(Get<Navigator>().Show<RailroadStationGuideWindow>(RailroadStationGuideWindow::Data{Station().hex}));
    tester.Run(0.9f);
    auto& view = Get<Navigator>().CurrentScreen()->node;
    EXPECT_EQ(view.Find("Ok").place.scale.x, 0);
    EXPECT_EQ(view.Find("Close").place.scale.x, 0);
    EXPECT_THAT(view.Find<Image>("BuildingImage").picture.Address(), testing::EndsWith("sugarcane_farm.svg"));
    EXPECT_THAT(view.Find<Image>("InResourceImage").picture.Address(), testing::EndsWith("cane.svg"));
    tester.Run(0.45f);
    EXPECT_EQ(view.Find("Close").place.scale.x, 1);
    tester.Tap("Ok");
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
}

}  // namespace
}  // namespace mapwright
