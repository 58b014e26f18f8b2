/*
 * Stands in for the services that advertise games and products at home. A test fills the public
 * fields, and home reads them through the interfaces; what home asks for is written back into
 * other fields, where the test can check it. The popups are empty references, so nothing opens.
 */
#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/services/IProductPlacements.h"
#include "game/menu/services/IPromotedGames.h"

// What a test advertises at home.
struct ScriptedGames : IPromotedGames {
    void ToggleCrossPromoHUD(bool value) override { hasRoom = value; }
    bool ShouldShowHomeScreenMedallion() const override { return hasRoom && !games.empty(); }
    int MedallionCycleTimeSeconds() const override { return 2; }
    std::vector<Game> GetCrossPromoSequence() const override { return games; }
    // Goes round the games: with two of them the indices are 0, 1, 0. The list must not be empty,
    // because the remainder by 0 is undefined.
    std::optional<Game> GetNextCrossPromo() override { return games[next++ % games.size()]; }
    // Shows the same game that the next call of GetNextCrossPromo returns, without moving on.
    std::optional<Game> PeekCrossPromo() const override { return games[next % games.size()]; }
    Ref<AbstractPopupController> CreatePopup(const Game& game, const std::string&) override {
        opened = game.id;
        return {};
    }
    std::vector<Game> games;
    std::size_t next = 0;
    std::string opened;
    // No medallion is due until home has switched this on.
    bool hasRoom = false;
};

struct ScriptedProducts : IProductPlacements {
    bool IsAnyProductPlacementAvailable() const override { return isAvailable; }
    std::vector<Product> GetCurrentProductPlacements() const override { return products; }
    std::shared_ptr<const Picture> GetMedallionImage(const std::string& productId) const override {
        onMedallion = productId;
        return {};
    }
    void ShowOnCounterTop(const std::string& productId) override { onCounterTop = productId; }
    Ref<AbstractPopupController> CreatePopup(const std::string&) override { return {}; }
    std::vector<Product> products;
    std::string onCounterTop;
    // Mutable, because a const getter records the request here.
    mutable std::string onMedallion;  // that was asked for last
    bool isAvailable = true;
};
