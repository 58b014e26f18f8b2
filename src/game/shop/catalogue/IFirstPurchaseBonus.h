#pragma once
#include "engine/Widgets.h"
#include "game/framework/time/TimerLabel.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusSettingsModel.h"

// The kitchen item that the first purchase brings.
class IFirstPurchaseBonus : public IMetaGameFeature {
public:
    virtual const FirstPurchaseBonusSettingsModel& Config() const = 0;
    virtual bool CanDisplayOffer() const = 0;
    virtual std::string ItemId() const = 0;
    virtual std::optional<int> SecondsLeft() const = 0;  // none: the offer is not limited in time

    // What analytics tell of it wherever something is sold; also where there is no bonus.
    struct Facts {
        using Items = std::map<std::string, int>;
        bool isShown = false;
        Items items;
        std::optional<int> secondsLeft;
        Items ItemsOnOffer() const { return isShown ? items : Items(); }
    };
    static Facts FactsOf(Ref<const IFirstPurchaseBonus> bonus);

    // On a label that counts down, below an object that is there only while the offer is limited in time.
    void ShowTimeLeft(SceneObject& timer, TimerLabel& label);
    // One of the pictures that the settings name.  Without it the image stays as it is.
    static void ShowPicture(Ref<Image> image, const std::string& name);
};
