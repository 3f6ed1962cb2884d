#include "features/enemies/ui/VillageRewardWindow.h"

#include "features/enemies/EnemiesTexts.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization::Enemies;

void VillageRewardWindow::OnShow() {
    if (gift_.type == VillageRewardType::FreeGold)
        Fill(Texts::FREE_GOLD_REWARD, Texts::FREE_GOLD_REWARD_DESCRIPTION, settings_.freeGoldRewardIcon,
             fmt::format("+{}", gift_.amount));
    else if (gift_.type == VillageRewardType::SoftUpgrade)
        Fill(Texts::SOFT_UPGRADE_REWARD, Texts::SOFT_UPGRADE_REWARD_DESCRIPTION, settings_.softUpgradeRewardIcon,
             fmt::format("x{}", gift_.amount));
    else
        Fill(Texts::DEFENDER_REWARD, Texts::DEFENDER_REWARD_DESCRIPTION, settings_.defenderRewardIcon,
             ToKFormat(gift_.amount));

    auto& stars = node.Find<Text>("StarsInstead");
    stars.node.SetActive(gift_.stars > 0);
    stars.SetKey(Texts::DEFENDER_REWARD_STARS, {fmt::format("{} {}", ToKFormat(gift_.stars), Constants::Icons::STAR)});
}

void VillageRewardWindow::Fill(std::string_view nameKey, std::string_view descriptionKey, const std::string& icon,
                               const std::string& amount) {
    node.Find<Text>("RewardName").SetKey(nameKey);
    node.Find<Text>("RewardDescription").SetKey(descriptionKey, {ToKFormat(gift_.amount)});
    node.Find<Image>("RewardIcon").Set(icon);
    node.Find<Text>("RewardAmount").Set(amount);
}

void VillageRewardWindow::OnFocus() {
    focused.Add(node.Find<Button>("Claim").Clicked.Connect([this] { Claim(); }));
}

void VillageRewardWindow::Claim() {
    const Vec2 from = node.Find("RewardIcon").StagePoint();
    if (gift_.type == VillageRewardType::FreeGold) flights_.FlyFrom(from, Constants::UserResource::COIN);
    if (gift_.stars > 0) flights_.FlyFrom(from, Constants::UserResource::STAR);
    if (auto upgrades = anchors_.Find(HudRows::UPGRADES); upgrades && gift_.type == VillageRewardType::SoftUpgrade)
        flights_.FlyPicture(from, upgrades->StagePoint(), settings_.softUpgradeRewardIcon);
    Close();
}

VillageRewardInvoker::VillageRewardInvoker(VillageRewardGivers& givers, Navigator& navigator, FreeScreen& screen,
                                           Scope& scene)
    : navigator_(navigator), screen_(screen) {
    scene.Add(
        givers.Gifted.Connect([this, &scene](const VillageGift& gift) { last_ = scene.Start(Show(gift, last_)); }));
}

Flow<> VillageRewardInvoker::Show(VillageGift gift, RunningFlow before) {
    co_await NextFrame();  // the gift is saved first
    co_await before;
    screen_.Report(Interruption::Payment);
    co_await navigator_.Show<VillageRewardWindow>(gift);
}

}  // namespace mapwright
