#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "features/tutorials/ui/DescriptionWindows.h"
#include "services/core/ids/GuideNames.h"
#include "shell/ui/FlyResourceController.h"
#include "world/economy/ResourceStorage.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {
namespace {

// Explains the first ticket, which then flies to where tickets are counted.
Flow<> SkipTicketGuide(Lesson& lesson, Navigator& navigator, SkipTicketFeature& tickets,
                       FlyResourceController& flights) {
    co_await NextFrame();  // the window that shows the gift comes first
    const auto loaded = navigator.Warmup<SkipTicketDescriptionWindow>();
    co_await lesson.WaitForAllWindowsClosedStep();
    // This lock can't begin earlier: the window in which the player got the ticket may need to open others, for
    // whatever else they find or buy there.
    const auto windows = lesson.LockNavigationStep<SkipTicketDescriptionWindow>();

    lesson.ReportStep();
    co_await navigator.Show<SkipTicketDescriptionWindow>(tickets.SkipTicketFeatureDescriptionString());
    flights.FlyFrom(loaded->node.StagePoint(), tickets.SkipTicket()->Resource());
}

Triggers TicketsChanged(SkipTicketFeature& tickets) {
    return tickets.SkipTicket() ? Triggers(tickets.SkipTicket()->AddedOrRemoved) : Triggers();
}

}  // namespace

GuideInvoker SkipTicketGuideInvoker() {
    return {.name = SKIP_TICKET_GUIDE,
            .invoker = "SkipTicketGuideInvoker",
            .title = "SkipTicketGuide",
            .triggers = TicketsChanged,
            .isGuideAllowed = [](SkipTicketFeature& tickets) { return tickets.HasAtLeastOneTicket(); },
            .turn = GuideTurn::OnFreeScreen,
            .opening = GuideOpening::AtOnce,
            .script = SkipTicketGuide};
}

}  // namespace mapwright
