#include "debug/cheats/CtDebugBotInfoView.h"

#include "engine/flow/Loop.h"
#include "engine/widgets/Visuals.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/record/CtConfigProvider.h"

namespace mapwright {
namespace {

std::string_view ColorOf(std::string_view difficulty) {
    if (difficulty == "easy") return "#00FF00";
    return difficulty == "medium" ? "#FFEB04" : "#FF0000";
}

}  // namespace

void CtDebugBotInfoView::OnActivated() {
    node.ActiveScope().Add(Loop::Current().On(StepPhase::EndOfFrame, [this] {
        std::string info;
        for (auto& bot : bots_.Bots()) info += Describe(bot);
        node.Get<Text>().Set(info);
    }));
}

std::string CtDebugBotInfoView::Describe(const CtBot& bot) const {
    auto& data = bot.Data();
    auto info = fmt::format("Bot {}\nCohort <color={}>{}</color>\nNext Turn In {:.0f}\nTurn Count {}", data.botName,
                            ColorOf(data.difficulty), data.difficulty, data.currentTurnTime, data.turnCount);
    if (config_.Config().isOnlineBotCaptureLimitEnabled)
        info += fmt::format("\nOnline turn Count {}", bot.OnlineTurnCount());
    return info + "\n\n";
}

}  // namespace mapwright
