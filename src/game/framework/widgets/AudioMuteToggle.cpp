/*
 * Starts the toggle from the project's mute switch and writes later changes back, inverted: on
 * means not muted.
 */
#include "AudioMuteToggle.h"

#include "game/framework/Refs.h"

void AudioMuteToggle::Started() {
    Ref<Toggle> toggle = Object().Get<Toggle>();
    if (auto switches = Project().MuteSwitches) {
        toggle->SetIsOn(!switches->IsMuted(audioType));
        toggle->changed.Raise(toggle->isOn);
    }
    // Subscribed last, so the Raise above is not written back.
    toggle->changed.Add(this, &AudioMuteToggle::OnToggled);
}

void AudioMuteToggle::OnToggled(bool isOn) {
    if (auto switches = Project().MuteSwitches) switches->SetMuted(audioType, !isOn);
}
