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

// The same text, with each colour replaced by one of its channels.
static std::string ChannelOfCurve(std::string text, std::uint8_t Color::* channel) {
    for (std::size_t at = 0; (at = text.find('#', at)) != text.npos;) {
        std::size_t length = text.find_first_of(" ,", at) - at;
        text.replace(at, length, std::to_string(Color::FromText(text.substr(at, length)).*channel));
    }
    return text;
}

std::vector<Curve> Clip::Track::ReadCurves(const std::string& text) {
    if (!text.contains('#')) return {Curve::FromText(text)};
    std::vector<Curve> curves;
    for (auto channel : {&Color::red, &Color::green, &Color::blue, &Color::alpha})
        curves.push_back(Curve::FromText(ChannelOfCurve(text, channel)));
    return curves;
}

AnimatedField Clip::Track::FieldBelow(SceneObject& root) const {
    Ref<SceneObject> found = object.empty() ? Ref(&root) : root.Find(object);
    if (!found) throw DataError("there is no object \"" + object + "\"");
    return {*found, field, curves.size() > 1};
}

static float DoneTimeOf(const Clip& clip) { return clip.done < 0 ? clip.length : std::min(clip.done, clip.length); }

void Clip::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("length", length);
    fields("done", done);
    fields("loops", loops);
    fields("starts", starts);
    fields("next", next);
    fields("when", when);
    fields("timeParameter", timeParameter);
    fields("layer", layer);
}

void AnimatorTransition::Describe(Fields& fields) {
    fields("to", to).Required();
    fields("when", when);
    fields("after", after);
    fields("fade", fade);
}

void Animator::Describe(Fields& fields) {
    fields("speed", speed);
    fields("keepsState", keepsState);
    fields("parameters", parameters);
    fields("left", left);
    fields("entered", entered);
    fields("done", done);
    fields("cycleEnded", cycleEnded);
    fields("fired", fired);
    fields.Operation("SetTrigger", &Animator::SetTrigger);
    fields.Operation("Play", &Animator::Play);
    fields.Operation("Fire", &Animator::Fire);
}

// ---- Parameters and transitions ----

void Animator::SetTrigger(std::string name) {
    if (HasTransition([&](const AnimatorTransition& transition) { return transition.when.Mention(name); }))
        triggers.insert(std::move(name));
    else if (std::ranges::find(queued, name) == queued.end())
        queued.push_back(std::move(name));
}

void Animator::ResetTrigger(std::string name) {
    triggers.erase(name);
    std::erase(queued, name);
}

double Animator::Parameter(const std::string& name) const {
    auto found = parameters.find(name);
    return found == parameters.end() ? 0 : found->second;
}

void Animator::SetParameter(const std::string& name, double value) {
    if (HasParameter(name) && Parameter(name) == value) return;
    parameters[name] = value;
    for (const Clip& clip : clips)
        if (clip.when.Mention(name) && Holds(clip.when)) {
            std::erase(queued, clip.name);  // after on, off and on in one frame, "on" must come last
            return queued.push_back(clip.name);
        }
}

bool Animator::Holds(const AnimatorConditions& conditions) const {
    return conditions.Hold([this](const std::string& name) { return triggers.contains(name) ? 1 : Parameter(name); });
}

bool Animator::HasTransition(const std::function<bool(const AnimatorTransition&)>& fits) const {
    return std::ranges::any_of(transitions, fits)
           || std::ranges::any_of(clips, [&](const Clip& clip) { return std::ranges::any_of(clip.transitions, fits); });
}

const AnimatorTransition* Animator::DueTransition(int layer) const {
    const Playing* now = On(layer);
    if (now && now->isNew) return nullptr;  // every state is entered before it is left
    auto isDue = [&](const AnimatorTransition& transition) {
        float after = transition.after.value_or(transition.when.all.empty() ? 1 : 0);
        return (!now || now->elapsed >= after * now->clip.length) && Holds(transition.when);
    };
    for (const AnimatorTransition& transition : transitions) {
        const Clip* to = Find(transition.to);
        // A parameter that stays as it is would restart its state in every frame.
        bool isTriggered = std::ranges::any_of(triggers, [&](auto& name) { return transition.when.Mention(name); });
        bool mayEnter = to && to->layer == layer && (isTriggered || transition.to != CurrentState(layer));
        if (mayEnter && isDue(transition)) return &transition;
    }
    if (!now) return nullptr;
    auto own = std::ranges::find_if(now->clip.transitions, isDue);
    return own == now->clip.transitions.end() ? nullptr : &*own;
}

void Animator::TakeTransition(int layer) {
    const AnimatorTransition* due = DueTransition(layer);
    if (!due) return;
    for (const auto& condition : due->when.all) triggers.erase(condition.parameter);
    CrossFade(due->to, due->fade);
}

// ---- What plays ----

const Clip* Animator::Find(const std::string& name) const {
    auto other = overrides.find(name);
    auto found = std::ranges::find(clips, other == overrides.end() ? name : other->second, &Clip::name);
    return found == clips.end() ? nullptr : &*found;
}

Animator::Playing* Animator::On(int layer) const {
    auto found = playing.find(layer);
    return found == playing.end() ? nullptr : found->second.get();
}

bool Animator::IsPlaying(const std::string& name) const { return PartPlayed(name).has_value(); }

std::optional<float> Animator::PartPlayed(const std::string& name) const {
    for (auto& [layer, now] : playing)
        if (!now->hasEnded && now->clip.name == name) return now->clip.length > 0 ? now->time / now->clip.length : 1;
    return {};
}

std::string Animator::CurrentState(int layer) const { return On(layer) ? On(layer)->clip.name : ""; }

float Animator::Time(int layer) const { return On(layer) ? On(layer)->time : 0; }

void Animator::SetTime(float seconds, int layer) {
    Playing* now = On(layer);
    if (!now) return;
    const Clip& clip = now->clip;
    now->elapsed = std::max(seconds, 0.0f);
    now->time = clip.loops && clip.length > 0 ? std::fmod(now->elapsed, clip.length) : now->elapsed;
    now->time = std::min(now->time, clip.length);
    now->called =
        std::size_t(std::ranges::lower_bound(clip.calls, now->time, {}, &Clip::Call::time) - clip.calls.begin());
    if (now->time < clip.length) now->hasEnded = false;
    if (now->time < DoneTimeOf(clip)) now->isDone = false;
}

// ---- Starting clips ----

void Animator::Enabled() {
    if (!playing.empty()) return;
    for (std::size_t i = 0; i < clips.size(); ++i)
        if (clips[i].starts) Play(clips[i].name);
}

void Animator::Disabled() {
    triggers.clear();
    queued.clear();
    if (!keepsState) playing.clear();
}

Animator::Value Animator::RestOf(const AnimatedField& field) {
    std::erase_if(rests, [](const auto& rest) { return !rest.first.Exists(); });
    for (auto& [known, rest] : rests)
        if (known == field) return rest;
    return rests.emplace_back(field, field.Get()).second;
}

std::unique_ptr<Animator::Playing> Animator::Prepare(const std::string& name) {
    auto started = std::make_unique<Playing>();
    if (const Clip* clip = Find(name)) {
        started->clip = *clip;
    } else {
        started->clip.length = 0.25f;
        // No transition leads out of a missing clip, so it must not replace a state machine's state.
        if (HasTransition([](auto&) { return true; })) started->clip.layer = -1;
    }
    started->clip.name = name;
    for (const Clip::Track& track : started->clip.tracks) try {
            AnimatedField field = track.FieldBelow(Object());
            started->targets.push_back({field, RestOf(field), field.Get(), &track});
        } catch (const DataError& error) {
            LogOnce(LogLevel::Warn, fmt::format("clip {} of {}, {}.{}: {}", name, Object().name, track.object,
                                                track.field, error.what()));
        }
    return started;
}

void Animator::Play(std::string name) {
    auto started = Prepare(name);
    playing[started->clip.layer] = std::move(started);
}

void Animator::PlayFrom(std::string name, float part) {
    auto started = Prepare(name);
    if (Find(name)) started->time = started->elapsed = part * started->clip.length;
    playing[started->clip.layer] = std::move(started);
}

void Animator::CrossFade(std::string name, float seconds, std::optional<bool> loops) {
    auto started = Prepare(name);
    started->fade = seconds;
    started->clip.loops = loops.value_or(started->clip.loops);
    if (const Playing* before = On(started->clip.layer))
        for (const Target& target : before->targets)
            if (target.field.Exists() && std::ranges::count(started->targets, target.field, &Target::field) == 0)
                started->targets.push_back({target.field, target.rest, target.field.Get(), nullptr});
    playing[started->clip.layer] = std::move(started);
}

// ---- A frame ----

void Animator::Animate(float seconds) {
    if (!queued.empty()) {
        std::string name = queued.front();
        queued.erase(queued.begin());
        Play(name);
    }
    std::set<int> layers;
    for (auto& [layer, now] : playing) layers.insert(layer);
    for (const AnimatorTransition& transition : transitions)
        if (const Clip* to = Find(transition.to)) layers.insert(to->layer);
    for (int layer : layers) {
        TakeTransition(layer);
        Announce(layer);
        Advance(layer, seconds * speed);
    }
}

void Animator::Announce(int layer) {
    Playing* now = On(layer);
    if (!now || std::exchange(now->isAnnounced, true)) return;
    std::string name = now->clip.name, before = std::exchange(announced[layer], name);
    Ref<Animator> self = this;
    if (!before.empty()) left.Raise(before);
    if (self) entered.Raise(name);
}

Animator::Value Animator::Target::At(float time, float weight) const {
    Value value = rest;
    if (track) {
        value = rest.value_or(AnimatedField::Value{});
        for (std::size_t i = 0; i < track->curves.size(); ++i) (*value)[i] = track->curves[i].At(time, (*value)[i]);
    }
    if (weight < 1 && from && value)
        for (std::size_t i = 0; i < value->size(); ++i) (*value)[i] = std::lerp((*from)[i], (*value)[i], weight);
    return value;
}

// Sets the clip's fields, but for the objects' own switches, which are returned: they run other code.
Animator::Switches Animator::Pose(Playing& now, float seconds) {
    now.faded += seconds;
    float weight = now.faded < now.fade ? now.faded / now.fade : 1;
    Switches switches;
    for (const Target& target : now.targets)
        if (target.field.IsActiveSwitch())
            switches.emplace_back(target.field, target.At(now.time, weight));
        else
            target.field.Set(target.At(now.time, weight));
    if (weight == 1) std::erase_if(now.targets, [](const Target& target) { return !target.track; });
    return switches;
}

void Animator::Advance(int layer, float seconds) {
    Playing* now = On(layer);
    if (!now || !now->isAnnounced) return;              // a listener has just started it
    if (std::exchange(now->isNew, false)) seconds = 0;  // the frame that starts a clip shows its beginning
    now->elapsed += seconds;
    if (now->hasEnded && now->faded >= now->fade) return;

    const Clip& clip = now->clip;
    bool runs = clip.timeParameter.empty();
    now->time = runs ? now->time + seconds : std::clamp(GetFloat(clip.timeParameter), 0.0f, 1.0f) * clip.length;
    std::vector<BoundOperation> due;
    while (now->called < clip.calls.size() && clip.calls[now->called].time <= now->time)
        due.push_back(clip.calls[now->called++].operation);
    bool isDone = runs && now->time >= DoneTimeOf(clip) && !std::exchange(now->isDone, true);
    bool endsCycle = runs && !now->hasEnded && now->time >= clip.length;
    if (endsCycle && clip.loops) {
        now->time = clip.length > 0 ? std::fmod(now->time, clip.length) : 0;
        now->called = 0;
        now->isDone = false;
    } else if (endsCycle || now->hasEnded) {
        now->time = clip.length;
        now->hasEnded = true;
    }
    Switches switches = Pose(*now, seconds);

    // Any of these may start other clips or destroy this component; all that was due is done.
    std::string name = clip.name;
    if (endsCycle && !clip.loops && !clip.next.empty()) Play(clip.next);
    Ref<Animator> self = this;
    for (auto& [field, value] : switches) field.Set(value);
    for (const BoundOperation& operation : due) Guard("a clip's call", operation);
    if (isDone && self) done.Raise(name);
    if (endsCycle && self) cycleEnded.Raise(name);
}
