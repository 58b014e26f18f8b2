/*
 * Runs a looping clip by hand at a speed that climbs while a boost lasts and then sinks back to
 * idle. Time is scaled by the board's playback speed first, so the boost shortens with it.
 */
#include "MomentumAnim.h"

#include "game/playback/grid/GridView.h"

void MomentumAnim::Settings::Describe(Fields& fields) {
    fields("anim", anim).Required();
    fields("boostSpeed", boostSpeed);
    fields("idleSpeed", idleSpeed);
    fields("boostDuration", boostDuration);
    fields("acceleration", acceleration);
    fields("deceleration", deceleration);
}

void MomentumAnim::Update(float seconds) {
    if (!view.IsPlaying(settings.anim)) return;
    seconds *= view.Board().playbackSpeed;
    float range = settings.boostSpeed - settings.idleSpeed;
    if (boost > 0) {
        // The acceleration is the seconds for the whole range: from 0.1 to 1 in 0.2 seconds.
        speed = std::min(settings.boostSpeed, speed + seconds * range / settings.acceleration);
        boost = std::max(0.0f, boost - seconds);
    } else
        speed = std::max(settings.idleSpeed, speed - seconds * range / settings.deceleration);
    time = std::fmod(time + seconds * speed, settings.anim.Length());
    view.SetClipTime(settings.anim, time);
}
