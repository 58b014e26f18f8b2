/*
 * Fills a popup with one large banner and a row of small ones, and reports on closing what was
 * shown and what was pressed. Setup creates the banners through Add, which also links their
 * presses to OpenCrossPromo and notes each game. Report then sends these notes together with the
 * last outcome.
 */
#include "CrossPromoPopup.h"

#include "game/framework/assets/DiskAssets.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/Fire.h"

static constexpr auto heroFile = "PopupBannerHero.png", smallFile = "PopupBannerSmall.png";

// The same form serves for the shown games and the outcome, so the two can be matched: id "a"
// gives "a_Play" if installed, else "a_Download".
static std::string WithSuffix(const CrossPromo& promo) {
    return promo.Id + (promo.IsTargetGameInstalled ? "_Play" : "_Download");
}

// ---- A banner ----

void CrossPromoBanner::Show(const CrossPromo& shown, const char* file) {
    promo = shown;
    bannerTitle->text = promo.TitleKey;
    // If the picture is not found, the banner keeps the sprite it had.
    if (auto picture = DiskAssetContainer(promo.ContentPath).FindAssetAsSprite(file)) bannerImage->sprite = picture;
    PlayButton->SetActive(promo.IsTargetGameInstalled);
    DownloadButton->SetActive(!promo.IsTargetGameInstalled);
}

void CrossPromoBanner::Describe(Fields& fields) {
    fields("bannerImage", bannerImage).Required();
    fields("bannerTitle", bannerTitle).Required();
    fields("PlayButton", PlayButton).Required();
    fields("DownloadButton", DownloadButton).Required();
    fields.Operation("OnPressed", &CrossPromoBanner::OnPressed).Required();
}

// ---- The popup ----

void CrossPromoPopup::Setup(CrossPromoService& service, const CrossPromo& main, const std::string& openedFrom) {
    promotions = &service;
    context = openedFrom;
    // The main game is added first, so it also leads the reported list.
    Add(*mainBannerPrefab.Create(*mainBanner), main, heroFile);
    std::vector<CrossPromo> all = service.GetCrossPromoSequence();
    // The count includes the main game: 4 games leave 3 small banners and a gap to fill, 3 games
    // leave 2 and none.
    comingSoon->SetActive(all.size() % 2 == 0);
    // The order within each group is kept: with A and C installed, A B C D becomes B D A C.
    std::ranges::stable_partition(all, std::logical_not(), &CrossPromo::IsTargetGameInstalled);
    for (const CrossPromo& promo : all)
        if (promo.Id != main.Id) Add(*smallBannerPrefab.Create(*smallBanners), promo, smallFile);
    // The banners were created after the filler, so it has to be moved to the last place.
    comingSoon->SetSiblingIndex(int(smallBanners->Children().size()) - 1);
    OnPopupClosed.Add(this, &CrossPromoPopup::Report);
}

void CrossPromoPopup::InitWithSpoofData() {
    // No service is set here, so a press on these samples ends at the check in OpenCrossPromo.
    Add(*mainBannerPrefab.Create(*mainBanner), {.Id = "sample", .TitleKey = "Heading[XPromo_Tide]"}, heroFile);
    Add(*smallBannerPrefab.Create(*smallBanners), {.Id = "sample", .TitleKey = "Heading[XPromo_Parcel]"}, smallFile);
    comingSoon->SetSiblingIndex(1);
}

void CrossPromoPopup::Add(CrossPromoBanner& banner, const CrossPromo& promo, const char* file) {
    banner.Show(promo, file);
    banner.ActionButtonPressed.Add(this, &CrossPromoPopup::OpenCrossPromo);
    shownGames.push_back(WithSuffix(promo));
}

void CrossPromoPopup::OpenCrossPromo(const CrossPromo& promo) {
    if (IsClosing() || !promotions) return;
    // A later press overwrites an earlier one, and without a press the outcome stays
    // "PopupClosed".
    outcome = WithSuffix(promo);
    promotions->OpenPromo(promo, context);
}

void CrossPromoPopup::Report() { Fire(CrossPromoPopupShownSignal{context, outcome, shownGames}); }

void CrossPromoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("mainBannerPrefab", mainBannerPrefab).Required();
    fields("mainBanner", mainBanner).Required();
    fields("smallBanners", smallBanners).Required();
    fields("comingSoon", comingSoon).Required();
    fields("smallBannerPrefab", smallBannerPrefab).Required();
}
