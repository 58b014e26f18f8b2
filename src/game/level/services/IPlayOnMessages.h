#pragma once
#include "base/Base.h"

class AbstractPopupController;
class SceneObject;
struct LevelAccountData;
struct PlayOnEntry;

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
