#pragma once
#include "base/Base.h"

class SceneObject;

ENUM(OfferPanelState, Hidden, Shown, Purchased);

// A shop offer that is shown beside the popups at the end of a lost level.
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

class IOfferPanels : public Tracked {
public:
    // Null when the shop has no offer to make.
    virtual std::unique_ptr<IOfferPanelPresenter> CreateOfferPanelPresenter(const std::string& purchaseContext,
                                                                            SceneObject& defaultParent) = 0;
};
