#pragma once
#include "engine/Widgets.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusSettingsModel.h"

// The kitchen item that the first purchase brings.
class IFirstPurchaseBonus : public IMetaGameFeature {
public:
    virtual const FirstPurchaseBonusSettingsModel& Config() const = 0;
    virtual bool CanDisplayOffer() const = 0;
    virtual std::string ItemId() const = 0;
    virtual std::optional<int> SecondsLeft() const = 0;  // none: the offer is not limited in time

    std::map<std::string, int> ItemsOnOffer() const {
        return CanDisplayOffer() ? std::map<std::string, int>{{ItemId(), 1}} : std::map<std::string, int>();
    }
    // One of the pictures that the settings name.  Without it the image stays as it is.
    static void ShowPicture(Ref<Image> image, const std::string& name);
};
