/*
 * Fills and opens the landing popups on which links end. A low level, an inactive event and one
 * that starts soon each give a localised reason to OpenWithIssue, which joins it to the page's
 * description; the message for a player inside a level skips that step and names the feature
 * within a sentence. Every path goes through Open, which hands back the popup so that its caller
 * can still add a banner or a close action.
 */
#include "DeepLinkingUtils.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"

using namespace LocalisationUtils;

Ref<GenericDeeplinkLandingPopup> DeepLinkingUtils::Open(const char* popupPath, const std::string& title,
                                                        const std::string& text) {
    auto popup = LoadScreen<GenericDeeplinkLandingPopup>(popupPath);
    popup->Setup(title, text);
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

static void OpenWithIssue(const LandingPage& page, const std::string& issue) {
    const std::string description = GetLocalisedTextFromKey(page.description);
    // A page without a description shows the issue alone, as the joining text needs both of its
    // parts.
    const std::string text =
        description.empty()
            ? issue
            : GetLocalisedTextWithNamedParamsFromKey("Info[InAppEvents_LandingPageIssue]",
                                                     {{"EventDescription", description}, {"LandingPageIssue", issue}});
    // An empty banner is passed on as well: it keeps the screen's own picture visible.
    DeepLinkingUtils::Open(page.popupPath, page.title, text)->ShowBanner(page.banner);
}

void DeepLinkingUtils::OpenLevelTooLowPopup(const LandingPage& page, int requiredLevel) {
    OpenWithIssue(page, GetLocalisedTextFromKey("Info[InAppEvents_LandingPageIssue_TooLowLevel]",
                                                {std::to_string(requiredLevel)}));
}

void DeepLinkingUtils::OpenEventInactivePopup(const LandingPage& page) {
    OpenWithIssue(page, GetLocalisedTextFromKey("Info[InAppEvents_LandingPageIssue_Inactive]"));
}

void DeepLinkingUtils::OpenEventStartsSoonPopup(const LandingPage& page) {
    OpenWithIssue(page, GetLocalisedTextFromKey("Info[InAppEvents_LandingPageIssue_StartingSoon]"));
}

void DeepLinkingUtils::OpenInsideLevelPopup(const LandingPage& page) {
    Open(page.popupPath, page.title,
         GetLocalisedTextFromKey("Info[InAppEvents_InsideLevel]", {GetLocalisedTextFromKey(page.nameInSentence)}))
        ->ShowBanner(page.banner);
}
