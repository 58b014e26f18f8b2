#include "Animator.h"

#include <sstream>

// ---- Curves ----

std::string Curve::ToText() const {
    std::string text;
    for (const Key& key : keys)
        text +=
            fmt::format("{}{} {}{}{}", text.empty() ? "" : ", ", key.time, key.isRelative ? "~" : "", key.value,
                        key.ease == TweenType::Sine_EaseInOut ? "" : " " + KeyText(&key.ease, fieldType<TweenType>));
    return text;
}

Curve Curve::FromText(const std::string& text) {
    Curve curve;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, ',');) {
        std::istringstream words(part);
        Key key;
        std::string value, ease;
        if (!(words >> key.time >> value)) throw DataError("expected times and values like \"0 0.7, 0.2 1\"");
        key.isRelative = value[0] == '~';
        if (key.isRelative) value.erase(0, 1);
        if (value.empty()) value = "0";
        ReadKey(value, &key.value, fieldType<float>);
        if (words >> ease) ReadKey(ease, &key.ease, fieldType<TweenType>);
        if (!curve.keys.empty() && key.time < curve.keys.back().time) throw DataError("the times must grow");
        curve.keys.push_back(key);
    }
    if (curve.keys.empty()) throw DataError("a curve needs a value");
    return curve;
}

float Curve::At(float time, float rest) const {
    if (keys.empty()) return time;
    auto valueOf = [rest](const Key& key) { return key.value + (key.isRelative ? rest : 0); };
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return valueOf(*next);
    const Key& before = next[-1];
    if (next == keys.end()) return valueOf(before);
    float part = EasingUtil::tweenTo((time - before.time) / (next->time - before.time), next->ease);
    return std::lerp(valueOf(before), valueOf(*next), part);
}

// ---- Clips ----

void Clip::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("length", length);
    fields("done", done);
    fields("loops", loops);
    fields("starts", starts);
    fields("next", next);
    fields("when", when);
    fields("layer", layer);
}

void Animator::Describe(Fields& fields) {
    fields("speed", speed);
    fields("keepsState", keepsState);
    fields("done", done);
    fields.Operation("SetTrigger", &Animator::SetTrigger);
    fields.Operation("Play", &Animator::Play);
}

const Clip* Animator::Find(const std::string& name) const {
    auto other = overrides.find(name);
    auto found = std::ranges::find(clips, other == overrides.end() ? name : other->second, &Clip::name);
    return found == clips.end() ? nullptr : &*found;
}

bool Animator::IsPlaying(const std::string& name) const {
    return std::ranges::any_of(playing, [&](auto& layer) { return layer.second && layer.second->clip.name == name; });
}

std::optional<float> Animator::PartPlayed(const std::string& name) const {
    for (auto& [layer, now] : playing)
        if (now && now->clip.name == name) return now->clip.length > 0 ? now->time / now->clip.length : 1;
    return {};
}

void Animator::SetTrigger(std::string name) {
    if (std::ranges::find(triggers, name) == triggers.end()) triggers.push_back(std::move(name));
}

void Animator::ResetTrigger(std::string name) { std::erase(triggers, name); }

void Animator::SetInteger(std::string name, int value) {
    if (auto [place, isNew] = parameters.emplace(name, value); !isNew && std::exchange(place->second, value) == value)
        return;
    for (const Clip& clip : clips)
        if (clip.when == fmt::format("{}={}", name, value) || clip.when == (value ? name : "!" + name))
            return SetTrigger(clip.name);
}

void Animator::Enabled() {
    if (!playing.empty()) return;
    for (std::size_t i = 0; i < clips.size(); ++i)
        if (clips[i].starts) Play(clips[i].name);
}

void Animator::Disabled() {
    triggers.clear();
    if (!keepsState) playing.clear();
}

std::vector<Animator::Target> Animator::Bind(const Clip& clip) {
    std::vector<Target> targets;
    for (const Clip::Track& track : clip.tracks) {
        Ref<SceneObject> object = track.object.empty() ? Ref(&Object()) : Object().Find(track.object);
        std::vector<Field> fields;
        if (object) {
            fields = Fields(*object).fields;
            for (auto& component : object->Components())
                for (const Field& field : Fields(*component).fields) fields.push_back(field);
        }
        auto field = std::ranges::find(fields, track.field, &Field::name);
        if (field == fields.end()) {
            LogOnce(LogLevel::Warn, fmt::format("clip {} of {}: there is no {}.{}", clip.name, Object().name,
                                                track.object, track.field));
            continue;
        }
        Target target = {object, field->type, field->value, 0, &track.curve, track.field == "active"};
        target.rest = RestOf(target);
        targets.push_back(target);
    }
    return targets;
}

static float Load(void* value, const FieldType& type) {
    if (type.kind == FieldType::Real && type.size == sizeof(float)) return *static_cast<float*>(value);
    if (type.kind == FieldType::Bool) return *static_cast<bool*>(value);
    return ToJson(value, type, {}).get<float>();
}

static void Store(float number, void* value, const FieldType& type) {
    if (type.kind == FieldType::Real && type.size == sizeof(float))
        *static_cast<float*>(value) = number;
    else if (type.kind == FieldType::Bool)
        *static_cast<bool*>(value) = number > 0.5f;
    else
        FromJson(Json(std::lround(number)), value, type, {});
}

float Animator::RestOf(const Target& target) {
    std::erase_if(rests, [](const Target& rest) { return !rest.object; });
    auto known = std::ranges::find(rests, target.value, &Target::value);
    if (known != rests.end()) return known->rest;
    rests.push_back(target);
    return rests.back().rest = Load(target.value, *target.type);
}

void Animator::Play(std::string name) {
    auto started = std::make_unique<Playing>();
    if (const Clip* clip = Find(name))
        started->clip = *clip;
    else
        started->clip.length = 0.25f;
    started->clip.name = name;
    started->targets = Bind(started->clip);
    playing[started->clip.layer] = std::move(started);
}

void Animator::PlayFrom(std::string name, float part) {
    const Clip* clip = Find(name);
    Play(std::move(name));
    if (clip) playing[clip->layer]->time = part * clip->length;
}

void Animator::Animate(float seconds) {
    if (!triggers.empty()) {
        std::string name = triggers.front();
        triggers.erase(triggers.begin());
        Play(name);
    }
    std::vector<int> layers;
    for (auto& [layer, clip] : playing) layers.push_back(layer);
    for (int layer : layers) Advance(layer, seconds * speed);
}

void Animator::Advance(int layer, float seconds) {
    Playing* now = playing[layer].get();
    if (!now) return;
    const Clip& clip = now->clip;
    if (!std::exchange(now->isNew, false)) now->time += seconds;  // the frame that starts a clip shows its beginning
    std::vector<BoundOperation> due;
    std::vector<std::pair<Ref<SceneObject>, bool>> switches;
    while (now->called < clip.calls.size() && clip.calls[now->called].time <= now->time)
        due.push_back(clip.calls[now->called++].operation);
    bool isDone = !now->isDone && now->time >= (clip.done < 0 ? clip.length : clip.done);
    now->isDone |= isDone;
    bool hasEnded = now->time >= clip.length;
    if (hasEnded && clip.loops) {
        now->time = clip.length > 0 ? std::fmod(now->time, clip.length) : 0;
        now->called = 0;
        hasEnded = now->isDone = false;
    }
    for (const Target& target : now->targets) {
        if (!target.object) continue;
        float value = target.curve->At(now->time, target.rest);
        if (target.isSwitch)
            switches.push_back({target.object, value > 0.5f});
        else
            Store(value, target.value, *target.type);
    }
    std::string name = clip.name, next = clip.next;
    if (hasEnded) {
        playing[layer].reset();
        if (!next.empty()) Play(next);
    }
    // Any of these may start other clips or destroy this component; all that was due is done.
    Ref<Animator> self = this;
    for (auto& [object, active] : switches)
        if (object && object->IsActiveSelf() != active) object->SetActive(active);
    for (const BoundOperation& operation : due) Guard("a clip's call", operation);
    if (isDone && self) done.Raise(name);
}
