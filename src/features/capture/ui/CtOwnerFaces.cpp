#include "features/capture/ui/CtOwnerFaces.h"

#include "engine/base/Log.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/core/ids/ContentNames.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {

const OwnerFace* CtOwnerFaces::Of(std::string_view owner) {
    if (owner.empty() || event_->run.leaderBoardMemberData.members.empty()) return nullptr;
    auto found = faces_.find(owner);
    if (found == faces_.end()) found = faces_.emplace(owner, FindFace(owner)).first;
    return found->second ? &*found->second : nullptr;
}

std::optional<OwnerFace> CtOwnerFaces::FindFace(std::string_view owner) {
    OwnerFace face{.avatar = "Assets/Pictures/Avatars/unknown.svg"};
    auto& palettes = colors_.playersColors;
    const auto palette = std::ranges::find(palettes, owner, &CoreColorData::colorName);
    if (palette != palettes.end()) {
        face.emblem = static_cast<int>((palette - palettes.begin()) % std::ssize(emblems));
        if (!palette->colors.empty()) face.color = palette->colors.front();
    }
    if (owner == CtConstants::Global::PLAYER_ID) {
        face.name = profile_.Name();
        face.avatar = looks_.GetAvatar(profile_.AvatarId());
        return face;
    }

    auto& bots = bots_.Bots();
    const auto bot = std::ranges::find(bots, owner, [](auto& each) -> auto& { return each.Data().botId; });
    if (bot == bots.end()) {
        Log::Warning("CtBuildingPointers", "Bot not found for enemyId: {}", owner);
        return std::nullopt;
    }
    face.name = bot->Data().botName;
    for (auto& member : event_->run.leaderBoardMemberData.GetBotsData())
        if (member.name == face.name) {
            face.avatar = looks_.GetAvatar(member.avatarId);
            break;
        }
    return face;
}

}  // namespace mapwright
