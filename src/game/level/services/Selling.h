#pragma once
// What a level asks of those who sell things or show ads.  Each of them may be missing.
#include "base/Base.h"

class AbstractPopupController;
class SceneObject;
struct LevelAccountData;
struct PlayOnEntry;

namespace AdPlacements {
constexpr auto PlayOn = "AdPlace_PlayOn", RetryWithBoost = "AdPlace_RetryWithBoost", ExtraLife = "AdPlace_ExtraLife";
}

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailableForPlacement(const std::string& placement) const = 0;
    virtual void RequestAd(const std::string& placement, const std::string& context) = 0;  // so that it is ready
    // Whether it was seen to its end.  One that is not ready is waited for: so long, or as the ads' settings say.
    virtual Task<bool> TryShowAd(std::string placement, std::optional<Duration> longestWait = {}) = 0;

    virtual std::string InterstitialSegmentId() const { return ""; }
};

ENUM(OfferPanelState, Hidden, Shown, Purchased);

// An offer of the shop that travels with the popups at the end of a lost level.
class IOfferPanelPresenter : public Tracked {
public:
    ~IOfferPanelPresenter() override = default;
    Event<> PurchaseSuccess;
    virtual OfferPanelState PanelState() const = 0;
    virtual OfferPanelState TryShowOffer() = 0;
    virtual void HideOffer() = 0;
    virtual void SetViewParent(SceneObject& parent, bool resetPositionAndScale) = 0;
    virtual void SetDefaultViewParent() = 0;  // it stays where it is on the screen
    virtual void Update() = 0;                // its timer
};

class IShop : public Tracked {
public:
    Event<> OnItemPurchased;
    // Over the popup that is shown.
    virtual void OpenWithContext(const std::string& openingContext, const std::string& contextPrefix) = 0;
    virtual std::unique_ptr<IOfferPanelPresenter> CreateOfferPanelPresenter(const std::string& /*purchaseContext*/,
                                                                            SceneObject& /*defaultParent*/) {
        return nullptr;
    }
};

// The last offer to play on, which speaks of what this player has at stake in an event.  It serves one level.
class IPlayOnMessagePresenter : public Tracked {
public:
    ~IPlayOnMessagePresenter() override = default;
    using Accepted = std::function<void(const PlayOnEntry& entry, const std::string& spendContext)>;
    // The popup that it has launched, or none.  One of the two is called when that has closed.
    virtual Ref<AbstractPopupController> TryShowPopup(Accepted accepted, std::function<void()> rejected,
                                                      bool showOffer) = 0;
    virtual Ref<SceneObject> OfferPanelRoot() const = 0;  // of that popup
};

class IPlayOnMessages : public Tracked {
public:
    virtual bool ContextualPlayOnMessagesEnabled() const = 0;
    virtual std::unique_ptr<IPlayOnMessagePresenter> CreatePresenter(LevelAccountData& account) = 0;
};

// The ad for another game that may open at home.
struct CrossPromo : Tracked {
    bool ShowOnQuitLevelWhenOutOfLives = false, ShowOnQuitLevelWhenNotOutOfLives = false;
    bool ShouldTryAutoOpenCrossPromo = false;
};
