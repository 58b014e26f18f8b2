/*
 * Turns clips of vibrations into text and back, and plays them through the haptic service. Playing
 * a clip starts one routine for each frame, which waits out its delay and then queues its effect.
 */
#include "HapticFeedbackPlayer.h"

#include "packages/Haptics/HapticFeedbackService.h"

std::string HapticClip::ToText() const {
    std::string text;
    for (const Frame& frame : Frames)
        text += fmt::format("{}{} {}", text.empty() ? "" : ", ", frame.Delay, frame.Effect);
    return text;
}

HapticClip HapticClip::FromText(const std::string& text) {
    HapticClip clip;
    for (const std::string& part : Split(text, ",")) {
        const std::vector<std::string> words = Split(Trimmed(part), " ");
        if (words.size() != 2) throw DataError("expected a delay and an effect, found \"" + part + "\"");
        Frame& frame = clip.Frames.emplace_back();
        FromJson(ParseJson(words[0]), frame.Delay);
        // The name is wrapped as a JSON string, since a bare ImpactLight would not parse as the
        // number before it does.
        FromJson(Json(words[1]), frame.Effect);
    }
    return clip;
}

void HapticFeedbackPlayer::PlayHapticEffect(HapticEffectType effect) {
    // Without the service nothing happens.
    if (auto service = ServiceManager::Get<HapticFeedbackService>()) service->QueueHapticEffect(effect, Priority);
}

void HapticFeedbackPlayer::PlayHapticClip(HapticClip clip) {
    // The routines run side by side, so delays count from the start: frames at 0 and 180 play 180
    // milliseconds apart, in whichever order they are listed.
    for (const HapticClip::Frame& frame : clip.Frames) StartRoutine(PlayLater(frame));
}

// The service keeps only one effect waiting, so each is handed to it in its own time.
Routine HapticFeedbackPlayer::PlayLater(HapticClip::Frame frame) {
    // 180 becomes 0.18 seconds; whole-number division would give 0.
    co_await Seconds(float(frame.Delay) / 1000);
    PlayHapticEffect(frame.Effect);
}

void HapticFeedbackPlayer::Describe(Fields& fields) {
    fields("Priority", Priority);
    fields.Operation("PlayHapticEffect", &HapticFeedbackPlayer::PlayHapticEffect);
    fields.Operation("PlayHapticClip", &HapticFeedbackPlayer::PlayHapticClip);
}
