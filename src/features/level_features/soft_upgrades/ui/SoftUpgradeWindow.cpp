#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"

#include "engine/device/Haptics.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/ui/ShopDoor.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Flow<> CloseRow(UpgradeItem& row) {
    co_await row.StartHideAnimation(row.node.Parent()->Get<Column>().spacing);
    row.node.SetActive(false);
}

}  // namespace

bool SoftUpgradeWindow::IsListed(const SoftUpgradeItem& item) const { return !item.IsBought(); }

void SoftUpgradeWindow::OnBuyClick(UpgradeItem& row) {
    const auto refusal = services.upgrades.TryBuyItem(row.Item());
    if (refusal == Refusal::NotAvailable) return;
    audio_.Play(refusal.IsRefused() ? Constants::Sound::UI::CLICK : Constants::Sound::UI::SOFT_UPGRADE);
    haptics_.Play(refusal.IsRefused() ? HapticPreset::SoftImpact : HapticPreset::LightImpact);
    if (refusal != Refusal::NotEnoughCurrency) return;
    if (!row.Item().CostsCrystals()) return services.hints.Show(refusal.reason, row.GetBuyButton().node);
    Close();
    shop_.Open({std::string(Constants::Analytics::WindowsName::SOFT_UPGRADES_WINDOW), ShopPosition::Crystal});
}

void SoftUpgradeWindow::OnBought(UpgradeItem& row) {
    RemoveRow(row);
    focused.Start(CloseRow(row));
}

}  // namespace mapwright
