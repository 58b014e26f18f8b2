/*
 * Fills the popup for one completed set and, once it has closed, leads the player on. The buttons
 * only note the destination in next and close; OnClosed then reads it and acts, so the home screen
 * changes after the popup has gone. The set that counts as first has its own texts, extra styles
 * and destination.
 */
#include "KitchenSetCompletePopup.h"

#include "engine/Screen.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"

Ref<AbstractPopupController> KitchenSetCompletePopup::Create(const std::string& themeId) {
    auto popup = LoadScreen<KitchenSetCompletePopup>(PopupPath);
    popup->Setup(themeId);
    return popup;
}

void KitchenSetCompletePopup::Setup(const std::string& newThemeId) {
    kitchen = KitchenCustomizationController::Find();
    // Comes before the texts are chosen, because IsFirstSet and FindThemeName both read it.
    themeId = newThemeId;
    const ContentSettings& texts = IsFirstSet() ? ftueVariant : standardVariant;
    headerText->text = texts.HeaderLoc;
    buttonText->text = texts.ButtonLoc;
    infoText->LocaliseWithKey(texts.InfoLoc, {FindThemeName()});
    otherStyles->SetActive(IsFirstSet());
    // The first theme stands for the whole set, so a set must have at least one.
    bannerImage->ShowSet(KitchenCustomizationController::ThemesOfSet(themeId).front());
    OnPopupClosed.Add(this, &KitchenSetCompletePopup::OnClosed);
}

std::string KitchenSetCompletePopup::FindThemeName() const {
    // The first set returns before the kitchen is used, so InitWithSpoofData needs no theme to be
    // found.
    if (IsFirstSet()) return "";
    auto* theme = kitchen->TryGetThemeSoById(themeId);
    // An unknown theme is logged and leaves the name empty; the popup still opens.
    if (!theme) Log(LogLevel::Error, "Couldn't find a theme with id " + themeId + ".");
    return theme ? LocalisationUtils::GetLocalisedTextFromKey(theme->ThemeNameLocKey) : "";
}

void KitchenSetCompletePopup::OnMainButtonPressed() {
    // Must be set before closing, as OnClosed decides by it.
    next = Next::Kitchen;
    OnCloseButtonPressed();
}

void KitchenSetCompletePopup::CloseAndGoBackToTasks() {
    next = Next::Tasks;
    OnCloseButtonPressed();
}

void KitchenSetCompletePopup::OnClosed() {
    Ref<IKitchenMode> mode = kitchen ? kitchen->mode : nullptr;
    // Closed in some other way than by these two buttons, next is still Nothing and the player
    // stays where they are.
    if (!mode || next == Next::Nothing) return;
    if (next == Next::Tasks) return mode->OpenTasksPopup("Kitchen Set Complete Popup Closed", false);
    // Tested after Tasks, so the tasks button does the same for each set, and only the main button
    // leads to different places.
    if (IsFirstSet())
        return HomeServices::Current().screen->Pager().AutoScrollToTab(TabIconType::Kitchen, /*force=*/true,
                                                                       IMenuPager::usualTimeScale, /*panning=*/false);
    mode->ShowKitchenTheme(themeId, /*returnToTasks=*/true);
    // The theme is shown first; the tasks are then registered to open when the player leaves it.
    mode->RegisterOpenTasksPopupOnExit();
}

void KitchenSetCompletePopup::ContentSettings::Describe(Fields& fields) {
    fields("HeaderLoc", HeaderLoc).Required();
    fields("InfoLoc", InfoLoc).Required();
    fields("ButtonLoc", ButtonLoc).Required();
}

void KitchenSetCompletePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("ftueVariant", ftueVariant).Required();
    fields("standardVariant", standardVariant).Required();
    fields("headerText", headerText).Required();
    fields("infoText", infoText).Required();
    fields("buttonText", buttonText).Required();
    fields("bannerImage", bannerImage).Required();
    fields("otherStyles", otherStyles).Required();
    fields.Operation("OnMainButtonPressed", &KitchenSetCompletePopup::OnMainButtonPressed).Required();
    fields.Operation("CloseAndGoBackToTasks", &KitchenSetCompletePopup::CloseAndGoBackToTasks).Required();
}
