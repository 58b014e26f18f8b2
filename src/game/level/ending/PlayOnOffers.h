#pragma once
#include "game/level/MatchGameSceneController.h"

class PlayOnPopup;

// The offers to go on after the last move, one after another: more moves; a reminder of what is at stake, if anything
// is; a message about an event, if there is one.  An offer of the shop may travel with them from popup to popup.
class PlayOnOffers : public Tracked {
public:
    explicit PlayOnOffers(MatchGameSceneController& scene);

    void Begin();
    Event<> OnAllDeclined;
    bool IsWorthAWarning() const;  // giving up loses something, or the level is nearly won
    void Update();

private:
    struct Contexts {  // by which analytics and the shop know where the player was
        const char *currencySpend, *shopOpening, *shopPrefix;
    };
    bool IsNearlyWon() const;
    void ShowPlayOnPopup();
    void TryShowLevelEndPopup();
    void TryShowContextualPlayOnPopup();
    void Sell(PlayOnPopup& view, const Contexts& contexts);
    void TryContinueGameWithMoves(const PlayOnEntry& entry, bool isForAd);
    void PlayOnAccepted(const PlayOnEntry& entry, const std::string& context);
    bool ContinueGameWithMoves(const PlayOnEntry& entry, const std::string& context);  // false: it was not paid
    void HandOfferPanelOver();
    void TakeOfferPanelBack();
    void HideOffer();

    MatchGameSceneController& scene;
    MatchGameController& match;
    LevelServices& services;
    std::unique_ptr<IOfferPanelPresenter> offerPanelPresenter;        // may be empty,
    std::unique_ptr<IPlayOnMessagePresenter> playOnMessagePresenter;  // and so may this

    std::optional<PlayOnEntry> playOnEntry, adPlayOnEntry;  // the same in all popups of one loss
    bool showOffer = false;
    Ref<PlayOnPopup> popup;  // that sells now
    Contexts contexts{};
    Ref<SceneObject> offerPanelRoot;  // of the popup that is shown
};
