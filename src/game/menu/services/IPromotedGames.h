#pragma once
#include "base/Base.h"

class AbstractPopupController;

// Other games that are advertised at home.
class IPromotedGames : public Tracked {
public:
    struct Game {
        std::string id;
        std::string contentPath = {};  // the folder of its pictures
        bool isInstalled = false;
    };
    virtual void ToggleCrossPromoHUD(bool hasRoom) = 0;      // among the medallions; told each frame
    virtual bool ShouldShowHomeScreenMedallion() const = 0;  // asked each frame
    virtual int MedallionCycleTimeSeconds() const = 0;       // below 1: it stays with one game
    virtual std::vector<Game> GetCrossPromoSequence() const = 0;
    virtual std::optional<Game> GetNextCrossPromo() = 0;               // moves on
    virtual std::optional<Game> PeekCrossPromo() const { return {}; }  // the same one, without moving on
    virtual Ref<AbstractPopupController> CreatePopup(const Game& game, const std::string& context) = 0;
};
