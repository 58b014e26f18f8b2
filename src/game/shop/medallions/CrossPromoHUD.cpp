/*
 * Turns a medallion on the home screen through the promoted games. UpdateHUD shows or hides the
 * object and, while it is shown, lets Cycle choose the following game into next. The very first
 * game is put up at once; a later one starts the transition, and current changes when the
 * operation UpdateMedallionIcon is called. A press opens the popup of current, so it follows the
 * picture and not the choice already waiting in next.
 */
#include "CrossPromoHUD.h"

#include "game/framework/Refs.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"

static constexpr auto medallionFile = "Medallion.png";

void CrossPromoHUD::Created() {
    games = HomeServices::Current().promotedGames;
    Object().SetActive(false);
    if (games) Project().UpdateController->RegisterCallback(this, &CrossPromoHUD::UpdateHUD);
}

void CrossPromoHUD::UpdateHUD() {
    const bool isShown = games && games->ShouldShowHomeScreenMedallion();
    Object().SetActive(isShown);
    if (isShown) Cycle();
}

void CrossPromoHUD::Cycle() {
    const float now = MainLoop::Current().realTime;
    const int seconds = games->MedallionCycleTimeSeconds();
    // With a cycle time of 5 and a last change at 10, nothing happens before 15. A time below 1
    // keeps the first game for good. Without a current game the wait is skipped, so the search is
    // repeated each frame until one is found.
    if (current && (seconds < 1 || now < lastUpdateTime + float(seconds))) return;
    lastUpdateTime = now;
    next = FindNext();
    if (!current)
        UpdateMedallionIcon();
    else if (next && next->id != current->id)
        animator->Play("MedallionImageTransition");
}

std::optional<CrossPromoHUD::Game> CrossPromoHUD::FindNext() const {
    const std::vector<Game> all = games->GetCrossPromoSequence();
    std::optional<Game> found = games->GetNextCrossPromo();
    if (std::ranges::all_of(all, &Game::isInstalled)) return found;
    // Each turn asks for another game while the found one is installed. The first call above
    // counts too, so three games mean three calls at most.
    for (std::size_t i = 1; i < all.size() && found && found->isInstalled; ++i) found = games->GetNextCrossPromo();
    return found;
}

void CrossPromoHUD::UpdateMedallionIcon() {
    current = next;
    std::shared_ptr<const Picture> picture;
    if (current) {
        // A failed load stays in the map as null and is not tried again; the medallion's image is
        // then hidden.
        auto [known, isNew] = pictures.try_emplace(current->id);
        if (isNew && !current->contentPath.empty())
            known->second = DiskAssetContainer(current->contentPath).FindAssetAsSprite(medallionFile);
        picture = known->second;
    }
    medallionImage->sprite = picture;
    medallionImage->Object().SetActive(picture != nullptr);
}

void CrossPromoHUD::OnPressed() {
    if (!games || !current || !HomeServices::Current().TakesPresses()) return;
    if (Ref<AbstractPopupController> popup = games->CreatePopup(*current, "CrossPromoHUD"))
        CurrentScene().PopupManager->OpenAbove(popup);
}

void CrossPromoHUD::Describe(Fields& fields) {
    fields("medallionImage", medallionImage).Required();
    fields("animator", animator).Required();
    fields.Operation("OnPressed", &CrossPromoHUD::OnPressed).Required();
    fields.Operation("UpdateMedallionIcon", &CrossPromoHUD::UpdateMedallionIcon).Required();
}
