/*
 * Chooses which other game to advertise, and whether a place may do so, by joining the player's
 * settings segment with the games that CrossPromoService can show. The medallion and the popup
 * opened without a given game share one stored round, so taking a game for either moves both on.
 * The page reads the popup list instead and leaves the round alone.
 */
#include "CrossPromoController.h"

#include "ClientCrossPromoSettingsModel.h"
#include "CrossPromoPopup.h"
#include "CrossPromoPopupPage.h"
#include "engine/Screen.h"
#include "game/menu/StorePage.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

std::optional<SegmentedClientCrossPromoSettings> CrossPromoController::Segment() const {
    const auto model = settings.GetDataModelCopy<ClientCrossPromoSettingsModel>();
    // This points into the local model, so the segment must be copied before the function returns.
    const auto* segment = model.GetSettings();
    return segment ? std::optional(*segment) : std::nullopt;
}

void CrossPromoController::OnLevelGivenUp(bool isOutOfLives) {
    // With |= an earlier yes stays, even if the next level given up has its switch off. Without a
    // segment nothing changes.
    if (auto segment = Segment())
        ShouldTryAutoOpenCrossPromo |=
            isOutOfLives ? segment->ShowOnQuitLevelWhenOutOfLives : segment->ShowOnQuitLevelWhenNotOutOfLives;
}

std::optional<CrossPromo> CrossPromoController::Next(bool peek) const {
    if (auto promo = promotions.GetNextCrossPromo(peek)) return promo;
    // An empty round falls back to the first game of the popup list, and no position is stored for
    // it.
    const std::vector<CrossPromo> all = promotions.GetCrossPromoSequence();
    return all.empty() ? std::nullopt : std::optional(all.front());
}

static Ref<AbstractPopupController> Create(CrossPromoService& promotions, const CrossPromo& promo,
                                           const std::string& context) {
    auto popup = LoadScreen<CrossPromoPopup>(CrossPromoPopup::PopupPath);
    popup->Setup(promotions, promo, context);
    return popup;
}

Ref<AbstractPopupController> CrossPromoController::CreatePopup(const std::string& context) {
    const std::optional<CrossPromo> promo = Next(/*peek=*/false);
    return promo ? Create(promotions, *promo, context) : nullptr;
}

void CrossPromoController::ShowNextOn(CrossPromoPopupPage& page, const std::string& context) {
    const std::vector<CrossPromo> all = promotions.GetCrossPromoSequence();
    if (all.empty()) return page.SetupFallbackPage({"Info[XPromo_VX]", "Prompt[XPromo_Install]", OpenStorePage});
    // With A, B and C in fixed order, a page showing A gets B, and one showing B gets A again, so
    // C never comes up. A fresh page has an empty id and gets A.
    const bool showsFirst = page.ShownId() == all.front().Id;
    page.SetupPage(promotions, showsFirst && all.size() > 1 ? all[1] : all[0], context);
}

// ---- The medallion ----

bool CrossPromoController::ShouldShowHomeScreenMedallion() const {
    // The popup list and the medallion's round are set separately, and both must have a game that
    // can be shown.
    if (!hasRoom || !promotions.IsAnyPromoAvailableForPopup() || !promotions.IsAnyPromoAvailableForBadge())
        return false;
    auto segment = Segment();
    return segment && segment->ShowHomeScreenMedallion
           && player.ReachedLevel() >= segment->HomeScreenMedallionRequiredLevel;
}

int CrossPromoController::MedallionCycleTimeSeconds() const {
    auto segment = Segment();
    return segment ? segment->HomeScreenMedallionCycleTimeSeconds : 0;
}

static IPromotedGames::Game ToGame(const CrossPromo& promo) {
    return {promo.Id, promo.ContentPath, promo.IsTargetGameInstalled};
}

std::vector<IPromotedGames::Game> CrossPromoController::GetCrossPromoSequence() const {
    std::vector<Game> games;
    // These come from the popup list, not from the round that GetNextCrossPromo walks through.
    std::ranges::transform(promotions.GetCrossPromoSequence(), std::back_inserter(games), ToGame);
    return games;
}

std::optional<IPromotedGames::Game> CrossPromoController::GetNextCrossPromo() { return Next(false).transform(ToGame); }
std::optional<IPromotedGames::Game> CrossPromoController::PeekCrossPromo() const {
    return Next(true).transform(ToGame);
}

Ref<AbstractPopupController> CrossPromoController::CreatePopup(const Game& game, const std::string& context) {
    // The id is looked up again, so the installed state is fresh, and a game that can no longer be
    // shown gives null.
    const std::optional<CrossPromo> promo = promotions.Find(game.id);
    return promo ? Create(promotions, *promo, context) : nullptr;
}
