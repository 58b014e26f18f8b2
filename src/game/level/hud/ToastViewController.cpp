/*
 * Plays a queue of toast pictures one after another through an animator. Initialise starts the
 * first; OnAnimationComplete starts the next or, when none is left, raises the finished event and
 * destroys the object.
 */
#include "ToastViewController.h"

#include "engine/Widgets.h"

void ToastViewController::Initialise(std::vector<std::string> pictures) {
    pendingToasts = std::move(pictures);
    PresentNextMessage();
}

bool ToastViewController::PresentNextMessage() {
    if (pendingToasts.empty()) return false;
    if (toastSprite) {
        toastSprite->picture = pendingToasts.front();
        // An empty picture switches the image off, and the next toast that has one switches it on
        // again.
        toastSprite->SetEnabled(!toastSprite->picture.empty());
    }
    pendingToasts.erase(pendingToasts.begin());
    TriggerAnimation("Start");
    return true;
}

// One that has come only a part of its way has only that part to go.
void ToastViewController::Update(float) {
    // The flag stays set, so toasts still in the queue are cut short as well.
    if (!skipToast) return;
    if (auto part = Animator->PartPlayed("MovesLeftToastIn"))
        Animator->PlayFrom("SkipToast", 1 - *part);
    else if (Animator->IsPlaying("MovesLeftWaitToast"))
        Animator->Play("SkipToast");
}

void ToastViewController::OnToastPresented() {
    isPresented = true;
    onToastPresentedDelegate.Raise();
}

void ToastViewController::OnAnimationComplete() {
    isPresented = false;
    if (PresentNextMessage()) return;
    // The reference is taken before the event and tested after it, because a listener may destroy
    // this object.
    Ref<SceneObject> object = &Object();
    onCeremonyFinishedDelegate.Raise();
    if (object) object->Destroy();
}

void ToastViewController::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("toastSprite", toastSprite);
    fields.Operation("OnToastPresented", &ToastViewController::OnToastPresented);
    fields.Operation("OnAnimationComplete", &ToastViewController::OnAnimationComplete).Required();
}
