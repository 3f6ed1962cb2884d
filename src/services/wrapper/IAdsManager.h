#pragma once
#include <string_view>

#include "engine/flow/Event.h"

namespace mapwright {

// The publisher's advertisements. Features use AdsService instead.
class IAdsManager {
public:
    virtual ~IAdsManager() = default;

    virtual bool IsInterstitialAvailable(std::string_view placement) = 0;
    // Returns false if no ad is shown. Otherwise, raises OnInterstitialClose later, or even before this returns.
    virtual bool ShowInterstitial(std::string_view placement) = 0;
    virtual bool IsRewardedAvailable(std::string_view placement) = 0;
    // Always raises OnRewardedStateClose, later or even before this returns.
    virtual void ShowRewardedVideo(std::string_view placement) = 0;
    virtual bool MayShowBanner() const { return isBannerEnable_; }  // ask this before making room for one
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;

    bool IsBannerEnable() const { return isBannerEnable_; }
    void SetBannerEnable(bool isEnabled) {
        isBannerEnable_ = isEnabled;
        if (!isEnabled) HideBanner();
    }
    bool IsInterstitialEnable = true, IsRewardedEnable = true;
    // Switches all three kinds of ads at once.
    void SwitchAds(bool areEnabled) {
        SetBannerEnable(areEnabled);
        IsInterstitialEnable = IsRewardedEnable = areEnabled;
    }
    Event<> OnInterstitialClose;
    Event<bool> OnRewardedStateClose;  // whether it was watched to its end

private:
    bool isBannerEnable_ = true;
};

}  // namespace mapwright
