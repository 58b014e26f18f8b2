/*
 * Puts a message and its own screen into the frame of the play-on popup. Setup sets the texts and
 * the offer, loads the screen, merges its clips into those of the frame, and fills the screen
 * last. Declining first plays the screen's clip "Lose" in a routine, and the base class closes the
 * popup after it. isDeclined lets that routine start only once, and tells Show to finish a decline
 * that was interrupted.
 */
#include "PlayOnMessagePopup.h"

#include "engine/Animator.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"

static constexpr auto lose = "Lose";

void PlayOnMessagePopup::Setup(const PlayOnMessages::Message& message, const LoadAssetResult<ScreenAsset>& screen,
                               Offer offered) {
    asset = screen;
    title->text = message.model.TitleLocalisationKey;
    messageText->text = message.model.MessageLocalisationKey;
    // An empty key leaves costButtonLocKey as it was.
    if (const auto& key = message.model.PlayOnButtonLocalisationKey; !key.empty()) costButtonLocKey = key;
    if (message.model.MessageType == "Default") offered.adPlayOnEntry.reset();  // without a stake there is no ad
    SetOffer(offered);
    content = LoadObject(asset.Value->path, contentRoot.Get());
    TakeClipsOfContent();
    message.fill(*content);
}

// They replace the motions of the frame's clips with these names, and keep what those call.
void PlayOnMessagePopup::TakeClipsOfContent() {
    // The leading :: names the type, since plain Animator is the popup's own member here.
    Ref<::Animator> brought = content->Get<::Animator>();
    for (Clip& clip : Animator->clips)
        if (const Clip* own = brought ? brought->Find(clip.name) : nullptr) {
            clip.tracks = own->tracks;
            // The longer length counts, so that neither clip's calls are cut off: a frame clip of
            // 0.5 s and an own clip of 0.8 s give 0.8 s.
            clip.length = std::max(clip.length, own->length);
            clip.calls.insert(clip.calls.end(), own->calls.begin(), own->calls.end());
            // Appending has broken the order by time. The sort is stable, so at equal times the
            // frame's calls stay before those of the screen.
            std::ranges::stable_sort(clip.calls, {}, &Clip::Call::time);
        }
    Animator->Play("Entry");
}

void PlayOnMessagePopup::CloseButtonCallback() {
    // CanDecline is asked first, so a press that it turns down does not mark the popup as
    // declined. A second press ends here too.
    if (!CanDecline() || std::exchange(isDeclined, true)) return;
    Object().takesTouches = false;
    StartRoutine(Lose());
}

// Another popup may have covered this one, which has stopped its clip: the level must not wait for it.
void PlayOnMessagePopup::Show() {
    PlayOnPopup::Show();
    if (isDeclined) PlayOnPopup::CloseButtonCallback();
}

Routine PlayOnMessagePopup::Lose() {
    Ref<::Animator> animator = content ? content->Get<::Animator>() : nullptr;
    if (animator && animator->Find(lose)) {
        animator->Play(lose);
        // Also ends when the animator is gone, or the routine would wait for a clip that nobody
        // plays. A screen without "Lose" skips the wait and closes at once.
        co_await Until([animator] { return !animator || !animator->IsPlaying(lose); });
    }
    PlayOnPopup::CloseButtonCallback();
}

void PlayOnMessagePopup::InitWithSpoofData() {
    const LevelServices& services = LevelServices::Current();
    SetOffer({services.playOns.TryGetPlayOnEntry(), PlayOnEntry{.extraMoves = 3}});
    const bool isInstalled =
        !Engine::Current().resources.List("PlayOnMessages", ".xml").empty();  // its pack may be to come
    if (isInstalled) content = LoadObject("PlayOnMessages/Default", contentRoot.Get());
}

void PlayOnMessagePopup::Describe(Fields& fields) {
    PlayOnPopup::Describe(fields);
    fields("title", title).Required();
    fields("messageText", messageText).Required();
    fields("contentRoot", contentRoot).Required();
}
