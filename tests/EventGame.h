#pragma once
#include <gmock/gmock.h>

#include "BuiltInConfig.h"
#include "GameOnDisk.h"
#include "PlayersEyes.h"
#include "Witnesses.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/events/EventSchedule.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/DatabaseService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// The real game, started on a Monday at ten. A test lets hours and days pass at once, while the game is open or closed.
class EventGame : public testing::Test, protected GameOnDisk, protected PlayersEyes {
protected:
    static constexpr std::int64_t monday = 1'767'571'200, hour = 3600, day = secondsPerDay;

    EventGame() {
        setenv("TZ", "UTC", 1);
        tzset();
        SetClocksByHand(monday + 10 * hour);
    }
    ~EventGame() override { Quit(); }

    // Leaves only this event in the calendar, and lets it follow no other.
    void PlayOnly(std::string_view event) {
        auto calendar = ReadJson<GameEventConfigSettings>(config.gameEventJson);
        std::erase_if(calendar.settings, [=](auto& entry) { return entry.first != event; });
        for (auto& [id, entry] : calendar.settings) entry.beforeEventId.clear();
        config.gameEventJson = WriteJson(calendar);
    }

    void Launch() {
        Quit();
        ExtraModules all = modules;
        all.application.push_back([this](Container& application) { application.Keep(config); });
        all.gameplay.push_back([this](Container& scene) {
            told.Listen(scene.Get<AnalyticsManager>());
            if (extra) extra(scene);
        });
        if (extra) all.capture.push_back(extra);
        Start(all, guides);
        tester.emplace(*application);
        ASSERT_TRUE(ReachMap(*application));
        tester->Run(5);
        if (TopWindow() != "OfflineEarningWindow") return;
        Tap("OfflineEarningWindow/Claim");
        if (TopWindow() == "ItemOfferWindow") Tap("ItemOfferWindow/Close");
        tester->Run(4);
    }
    void Quit() {
        tester.reset();
        application.reset();
    }
    void ComeBackAfter(std::int64_t seconds) {
        Quit();
        MoveClocks(static_cast<double>(seconds));
        Launch();
    }
    // Ends the game without saving what an orderly end would: the next launch finds the store as it is now, except for
    // the texts in `changed`.
    void Kill(const SavedTexts& changed = {}) {
        auto stored = Get<DatabaseService>().ReadAll();
        for (auto& [id, text] : changed) stored[id] = text;
        Quit();
        DatabaseService store(data.Path());
        store.ClearDatabase();
        store.WriteRaw(stored);
    }

    std::string Do(std::string_view command) { return application->commands.Run(command); }
    void SkipTime(std::int64_t seconds) { Do(fmt::format("skip_time {}", seconds)); }
    void OpenSectors(int total) {
        Do(fmt::format("total_sectors {}", total));
        tester->Run(2);
    }
    void Tap(std::string_view name) {
        tester->Tap(name);
        tester->Run(0.6f);
    }

    Json State(std::string_view name) { return (*Json::Parse(application->commands.State()))[name]; }
    Amount Owned(std::string_view currency) {
        return Get<WalletService>().GetAmount(IdToGuidConverter::GetGuid(currency));
    }
    Amount Crystals() { return Owned("currency_crystals"); }
    void Buy(std::string_view offerId) {
        const auto buy = [](OfferPurchaseService& purchases, std::string id) -> Flow<> {
            co_await purchases.TryBuyOffer(id, "test");
        };
        Scope scope;
        scope.Start(buy(Get<OfferPurchaseService>(), std::string(offerId)));
        tester->Run(0.1f);
    }
    // Takes what analytics heard so far, and returns the calls that contain the word, each from that word on.
    std::vector<std::string> TakeAnalytics(std::string_view word) {
        std::vector<std::string> lines;
        for (auto& line : told.Take())
            if (const auto at = line.find(fmt::format(" {}", word)); at != line.npos)
                lines.push_back(line.substr(at + 1));
        return lines;
    }

    KwoWrapperGameConfig config = BuiltInConfig();
    ExtraModules modules;  // such as DebugModules()
    Module extra, guides = OnlyGuides({});
    ToldAnalytics told;
    std::optional<Tester> tester;

private:
    Application& Played() override { return *application; }
    Tester& Finger() override { return *tester; }
};

}  // namespace mapwright
