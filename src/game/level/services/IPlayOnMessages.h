#pragma once
#include "base/Base.h"

class AbstractPopupController;
class SceneObject;
struct LevelAccountData;
struct PlayOnEntry;

// Shows the last offer to play on, which names what the player would lose in an event.  It serves one level.
class IPlayOnMessagePresenter : public Tracked {
public:
    ~IPlayOnMessagePresenter() override = default;
    using Accepted = std::function<void(const PlayOnEntry& entry, const std::string& spendContext)>;
    // Returns the popup that it has launched, if any.  One of the two callbacks is called when that popup has closed.
    virtual Ref<AbstractPopupController> TryShowPopup(Accepted accepted, std::function<void()> rejected,
                                                      bool showOffer) = 0;
    virtual Ref<SceneObject> OfferPanelRoot() const = 0;  // of that popup
};

class IPlayOnMessages : public Tracked {
public:
    virtual bool ContextualPlayOnMessagesEnabled() const = 0;
    virtual std::unique_ptr<IPlayOnMessagePresenter> CreatePresenter(LevelAccountData& account) = 0;
};
