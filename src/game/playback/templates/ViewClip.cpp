/*
 * Turns the JSON of one clip into a ViewClip. Entries that are objects become tracks of single
 * pictures, and other curves become tracks of the whole view, each bound to its pose value by a
 * member pointer. FromJson walks the entries and hands each curve to ReadTrack, which also
 * stretches the clip to the curve's last key.
 */
#include "ViewClip.h"

static constexpr std::pair<const char*, float ViewPose::*> poseValues[] = {
    {"x", &ViewPose::x},           {"y", &ViewPose::y},
    {"scale", &ViewPose::scale},   {"scaleX", &ViewPose::scaleX},
    {"scaleY", &ViewPose::scaleY}, {"rotation", &ViewPose::rotation},
    {"alpha", &ViewPose::alpha},   {"shine", &ViewPose::shine},
    {"across", &ViewPose::across}, {"up", &ViewPose::up},
    {"fold", &ViewPose::fold},     {"apartX", &ViewPose::apartX},
    {"apartY", &ViewPose::apartY}, {"sortOrder", &ViewPose::sortOrder}};

// False means that no pose value has this name; the caller throws, as it knows which entry it was
// reading.
static bool ReadTrack(const std::string& key, const Json& json, ViewClip& clip, ViewClip::Tracks& tracks) {
    auto value = std::ranges::find(poseValues, key, [](auto& each) { return std::string_view(each.first); });
    if (value == std::end(poseValues)) return false;
    Curve curve;
    FromJson(json, curve);
    clip.length = std::max(clip.length, curve.keys.back().time);
    tracks.all.push_back({value->second, std::move(curve)});
    return true;
}

ViewClip ViewClip::FromJson(const std::string& name, const Json& json) {
    ViewClip clip{.name = name};
    for (auto entry = json.begin(); entry != json.end(); ++entry) {
        const std::string& key = entry.key();
        if (key == "loops")
            clip.loops = *entry;
        else if (key == "effects")
            for (auto effect = entry->begin(); effect != entry->end(); ++effect)
                for (const std::string& each : Split(effect->get<std::string>(), " "))
                    clip.effects.emplace_back(std::stof(effect.key()), each);
        else if (entry->is_object())
            for (auto track = entry->begin(); track != entry->end(); ++track) {
                if (!ReadTrack(track.key(), *track, clip, clip.parts[key]))
                    throw DataError(key + ": a pose has no " + track.key());
            }
        else if (key != "length" && !ReadTrack(key, *entry, clip, clip.whole))
            throw DataError("a pose has no " + key);
    }
    // Read after the loop, so that a given length wins wherever it stands: last keys at 0.2 and
    // 0.5 make 0.5, but a length of 1 makes it 1.
    clip.length = json.value("length", clip.length);
    // The times are text keys, and as text 10 can come before 2. Effects of one time keep their
    // written order.
    std::ranges::stable_sort(clip.effects, {}, &std::pair<float, std::string>::first);
    return clip;
}
