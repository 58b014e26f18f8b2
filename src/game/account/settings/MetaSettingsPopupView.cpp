/*
 * Fills the settings popup from tables that other features leave in AccountServices. A button or
 * switch is matched by the name of its scene object, and is hidden when no feature has claimed
 * that name. Setup does this once, while Update keeps the social buttons in step with the sign-in
 * state. A press looks the name up again, so an entry must stay in its table while the popup is
 * open.
 */
#include "MetaSettingsPopupView.h"

#include "PrivacyPopup.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/account/AccountServices.h"
#include "game/account/signin/SocialFlow.h"
#include "game/framework/Refs.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/widgets/AudioMuteToggle.h"

void MetaSettingsPopupView::Setup() {
    AccountServices& account = AccountServices::Current();
    version->Localise({Project().CurrentAppVersion->LeanVersion()});
    ShowPlayerId(account.gameManager.Id());
    // Sets the social buttons right away instead of leaving them as they are until the next
    // update. The time passed is not used.
    Update(0);
    for (auto& button : featureButtons) {
        const std::string& name = button->Object().name;
        auto condition = account.isSettingsButtonShown.find(name);
        // A button needs an entry in settingsButtons. The condition is optional: without one the
        // button is shown, with one its answer decides. It is asked only here, so a change while
        // the popup is open has no effect.
        button->Object().SetActive(account.settingsButtons.contains(name)
                                   && (condition == account.isSettingsButtonShown.end() || condition->second()));
        // The button is captured by value, because the loop's reference is gone by the time of a
        // press.
        button->click.Add(this, [this, button] { OnFeatureButtonPressed(button); });
    }
    for (auto& toggle : featureSwitches) {
        const std::string& name = toggle->Object().name;
        auto feature = account.settingsSwitches.find(name);
        const bool isKnown = feature != account.settingsSwitches.end();
        // Each switch needs an object named after it with "-row" at the end, even when no feature
        // knows it: a switch "music" needs "music-row". The row is what gets hidden, not the
        // switch alone.
        Object().Find(name + "-row")->SetActive(isKnown && feature->second.isShown());
        // A switch nobody knows gets no listener, so OnFeatureSwitched is connected only for names
        // found in the table.
        if (feature == account.settingsSwitches.end()) continue;
        // The value is set before the listener is added, so that showing the present state is not
        // passed to the feature as a choice of the player.
        toggle->SetIsOn(feature->second.isOn());
        toggle->changed.Add(this, [this, toggle] { OnFeatureSwitched(toggle); });
    }
}

// The player may link an account, or sign out, in front of this popup.
void MetaSettingsPopupView::Update(float) {
    // Without a flow both buttons are hidden. The two handlers for them count on that and use the
    // flow directly.
    const Ref<SocialFlow> flow = SocialFlow::Current();
    socialConnect->SetActive(flow && flow->MayPlayerLink() && !flow->IsKnownToBeLinked());
    socialDisconnect->SetActive(flow && flow->CanSignOut());
}

void MetaSettingsPopupView::InitWithSpoofData() {
    Setup();
    // Replaces the real id, which Setup has just shown, with a sample.
    ShowPlayerId("player-7k4p92xd51qb");
}

void MetaSettingsPopupView::ShowPlayerId(const std::string& id) {
    // Kept apart from the label, so that OnCopyIdPressed copies the plain id and not the shaped
    // text.
    playerId = id;
    playerIdText->text = TextShaper::Literal(id);
    // An empty id hides the whole panel.
    playerIdPanel->SetActive(!id.empty());
}

void MetaSettingsPopupView::OnFeatureButtonPressed(Ref<Button> button) {
    if (!IsClosing()) AccountServices::Current().settingsButtons.at(button->Object().name)();
}

void MetaSettingsPopupView::OnFeatureSwitched(Ref<Toggle> toggle) {
    AccountServices::Current().settingsSwitches.at(toggle->Object().name).set(toggle->isOn);
}

// Voices follow the other sounds.
void MetaSettingsPopupView::OnSoundSwitched(bool isOn) {
    // The switch says "on" where the service asks for "muted", hence the negation. Without the
    // service nothing happens.
    if (auto switches = Project().MuteSwitches) switches->SetMuted(MuteAudioType::Vo, !isOn);
}

void MetaSettingsPopupView::OnCopyIdPressed() {
    Engine::Current().device.SetClipboard(playerId);
    copiedNotice->SetActive(false);  // so that its clip starts anew
    copiedNotice->SetActive(true);
}

void MetaSettingsPopupView::OnPrivacyPressed() {
    if (IsClosing()) return;
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<PrivacyPopup>();
}

// Once there is a server, the player may turn out to be linked.
void MetaSettingsPopupView::OnSocialConnectPressed() {
    const Ref<SocialFlow> flow = SocialFlow::Current();
    if (IsClosing() || flow->IsFacebookLinked()) return;
    if (flow->CanShowSocialLogin()) return flow->SignIn("main_settings_popup");
    // After the reconnect the handler starts again from the top, so the check for a linked account
    // is made with what is known by then. The popup may be gone when the call comes, which is why
    // self is tested.
    flow->TryReconnectToGM([self = Ref(this)] {
        if (self) self->OnSocialConnectPressed();
    });
}

void MetaSettingsPopupView::OnSocialDisconnectPressed() {
    if (!IsClosing()) SocialFlow::Current()->UnlinkFromFacebook();
}

void MetaSettingsPopupView::OnSocialPagePressed() {
    // Reported before the page is opened, whatever comes of it; FacebookLinkPopup reports only a
    // page that did open.
    Fire(GenericEventSignal{"facebooklink_interaction", {{"context", "settings menu"}, {"outcome", "followed_link"}}});
    AccountServices::Current().pages.Open(AccountServices::Current().settings.socialPageLink);
}

// OnFeatureButtonPressed and OnFeatureSwitched are not named here, because Setup connects them
// itself.
void MetaSettingsPopupView::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("version", version).Required();
    fields("playerIdText", playerIdText).Required();
    fields("playerIdPanel", playerIdPanel).Required();
    fields("copiedNotice", copiedNotice).Required();
    fields("socialConnect", socialConnect).Required();
    fields("socialDisconnect", socialDisconnect).Required();
    fields("featureButtons", featureButtons).Required();
    fields("featureSwitches", featureSwitches).Required();
    fields.Operation("OnSoundSwitched", &MetaSettingsPopupView::OnSoundSwitched).Required();
    fields.Operation("OnCopyIdPressed", &MetaSettingsPopupView::OnCopyIdPressed).Required();
    fields.Operation("OnPrivacyPressed", &MetaSettingsPopupView::OnPrivacyPressed).Required();
    fields.Operation("OnSocialConnectPressed", &MetaSettingsPopupView::OnSocialConnectPressed).Required();
    fields.Operation("OnSocialDisconnectPressed", &MetaSettingsPopupView::OnSocialDisconnectPressed).Required();
    fields.Operation("OnSocialPagePressed", &MetaSettingsPopupView::OnSocialPagePressed).Required();
}
