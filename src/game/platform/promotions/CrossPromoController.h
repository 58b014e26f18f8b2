#pragma once
#include "CrossPromoService.h"
#include "game/level/services/PromotionAfterLevel.h"
#include "game/menu/services/IPromotedGames.h"

class CrossPromoPopupPage;
class Player;
struct SegmentedClientCrossPromoSettings;

// Where and when this game advertises other ones: on a medallion, in the settings, and at home after a lost level.
class CrossPromoController : public IPromotedGames, public PromotionAfterLevel {
public:
    CrossPromoController(CrossPromoService& promotions, const GlobalRemoteSettingsProvider& settings,
                         const Player& player)
        : promotions(promotions),
          settings(settings),
          player(player) {}

    const CrossPromoService& Promotions() const { return promotions; }
    bool IsAnyPromoAvailableForPopup() const { return promotions.IsAnyPromoAvailableForPopup(); }
    void OnLevelGivenUp(bool isOutOfLives) override;
    // Of the next game, set up but not launched.  Empty when there is none.
    Ref<AbstractPopupController> CreatePopup(const std::string& context);
    // The first game, or after that the second; or the store, while there is none.
    void ShowNextOn(CrossPromoPopupPage& page, const std::string& context);

    // ---- The medallion ----
    void ToggleCrossPromoHUD(bool value) override { hasRoom = value; }
    bool ShouldShowHomeScreenMedallion() const override;
    int MedallionCycleTimeSeconds() const override;
    std::vector<Game> GetCrossPromoSequence() const override;
    std::optional<Game> GetNextCrossPromo() override;
    std::optional<Game> PeekCrossPromo() const override;
    Ref<AbstractPopupController> CreatePopup(const Game& game, const std::string& context) override;

private:
    std::optional<SegmentedClientCrossPromoSettings> Segment() const;
    std::optional<CrossPromo> Next(bool peek) const;

    CrossPromoService& promotions;
    const GlobalRemoteSettingsProvider& settings;
    const Player& player;
    bool hasRoom = true;
};
