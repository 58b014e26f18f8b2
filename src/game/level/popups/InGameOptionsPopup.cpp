/*
 * Words the quit button by what leaving costs, lets voices follow the sound toggle, and announces
 * a quit before closing. Setup has to run first, since it is what attaches the toggle's listener.
 */
#include "InGameOptionsPopup.h"

#include "LevelPopups.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/AudioMuteToggle.h"

void InGameOptionsPopup::Setup(bool costsLife) {
    SetLevelTitle(*TitleText, titleTextLocKey);
    QuitButtonText->text = costsLife ? QuitButtonRegularLoc : QuitButtonInfiniteLivesLoc;
    if (auto* look = SideMapLook(); look && !look->InGameOptionQuitLabelRel.empty())
        QuitButtonText->text = look->InGameOptionQuitLabelRel;
    DressForLevel(Object(), *this);
    sound->changed.Add(this, &InGameOptionsPopup::OnSFXButtonPressed);
}

void InGameOptionsPopup::OnSFXButtonPressed(bool isOn) {
    // The toggle reports "on" and the switches want "muted", hence the negation: isOn true becomes
    // SetMuted(Vo, false).
    if (auto switches = Project().MuteSwitches) switches->SetMuted(MuteAudioType::Vo, !isOn);
}

void InGameOptionsPopup::OnQuitButtonPressed() {
    if (IsClosing()) return;
    // A listener may destroy this popup during the event, so the reference is tested before Close
    // is called on it.
    Ref<InGameOptionsPopup> self = this;
    onQuitButtonPressed.Raise();
    if (self) Close(true);
}

void InGameOptionsPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    DescribeTheme(fields);
    fields("TitleText", TitleText).Required();
    fields("titleTextLocKey", titleTextLocKey);
    fields("sound", sound).Required();
    fields("QuitButtonText", QuitButtonText).Required();
    fields("QuitButtonRegularLoc", QuitButtonRegularLoc);
    fields("QuitButtonInfiniteLivesLoc", QuitButtonInfiniteLivesLoc);
    fields.Operation("OnQuitButtonPressed", &InGameOptionsPopup::OnQuitButtonPressed).Required();
}
