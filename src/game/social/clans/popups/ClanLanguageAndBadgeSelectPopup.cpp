/*
 * Builds one popup for three kinds of choice. Open hands the option and the callback to Setup by
 * way of the PopupManager, and Setup makes a button for each badge, region or language. A press
 * leads through Choose to the callback and closes the popup.
 */
#include "ClanLanguageAndBadgeSelectPopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanBadgesData.h"
#include "game/social/profile/MetaRegionsConfig.h"

void ClanChoiceButton::Setup(const std::string& text, const std::string& picture, std::function<void()> pressed) {
    // Both are optional in Describe: a button may have only a text or only a picture.
    if (choiceText) choiceText->text = text;
    if (choicePicture) choicePicture->picture = picture;
    press = std::move(pressed);
}

void ClanChoiceButton::Describe(Fields& fields) {
    fields("choiceText", choiceText);
    fields("choicePicture", choicePicture);
    fields.Operation("OnPressed", &ClanChoiceButton::OnPressed).Required();
}

void ClanLanguageAndBadgeSelectPopup::Open(ClanSettingOption option,
                                           std::function<void(const std::string& chosen)> choose) {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClanLanguageAndBadgeSelectPopup>(option, std::move(choose));
}

void ClanLanguageAndBadgeSelectPopup::Setup(ClanSettingOption option,
                                            std::function<void(const std::string& chosen)> choosing) {
    const SocialServices& social = SocialServices::Current();
    choose = std::move(choosing);
    // What is neither badge nor region is treated as a language.
    const bool areBadges = option == ClanSettingOption::eBadge, areRegions = option == ClanSettingOption::eLocale;
    title->text = areBadges ? "Heading[Clans_Badge]" : areRegions ? "Heading[Clans_Region]" : "Heading[Clans_Language]";
    texts->SetActive(!areBadges);
    badges->SetActive(areBadges);
    if (areBadges) {
        // Each button keeps its own copy of the id, as its callback runs only after this loop.
        for (const ClanBadgesData::Badge& badge : social.badges->Badges())
            badgeButton.Create(*badges)->Setup("", badge.picture, [this, id = badge.id] { Choose(id); });
        return;
    }
    // Codes, not the localised names, go to the callback: the names are only for reading.
    const auto entries = areRegions ? social.regions->GetLocalisedOrderedRegionCodes()
                                    : social.regions->GetLocalisedOrderedLanguageCodes();
    for (const MetaRegionsConfig::Entry& entry : entries)
        textButton.Create(*texts)->Setup(entry.name, "", [this, code = entry.code] { Choose(code); });
}

void ClanLanguageAndBadgeSelectPopup::Choose(const std::string& chosen) {
    // A press while the popup closes is ignored, so that it can't report a second choice. The
    // callback runs before the closing begins, while the popup still stands.
    if (IsClosing()) return;
    choose(chosen);
    manager->BlockUntilPause();  // the button that founds a team, for coins, may lie below
    OnCloseButtonPressed();
}

void ClanLanguageAndBadgeSelectPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("texts", texts).Required();
    fields("badges", badges).Required();
    fields("textButton", textButton).Required();
    fields("badgeButton", badgeButton).Required();
}
