#pragma once
// Plays clips: fields of objects that change along curves, and operations called at their time.
#include "AnimatedField.h"
#include "AnimatorConditions.h"
#include "base/Easing.h"

// "0 0.7, 0.2 1.06 Sine_EaseOut, 0.35 1": at these times these values, each reached by its own easing (Sine_EaseInOut).
// A value after "~" is added to the one that the field had before it was ever animated.  Without values it is a
// straight line: its value is the time.
struct Curve {
    struct Key {
        float time = 0, value = 0;
        bool isRelative = false;
        TweenType ease = TweenType::Sine_EaseInOut;
    };
    std::vector<Key> keys;

    float At(float time, float rest) const;
    std::string ToText() const;
    static Curve FromText(const std::string& text);
};

// A way from one clip to another: <Transition to="Happy" when="StarGained" fade="0.2"/>.  Inside a <Clip> it leads from
// that one, beside the clips from any other of the same layer.  The first that applies is taken; it resets the triggers
// that it names, and cross-fades.
struct AnimatorTransition {
    std::string to;
    AnimatorConditions when;
    std::optional<float> after;  // not before the clip has run so many times its length; without conditions 1, else 0
    float fade = 0;              // seconds
    void Describe(Fields& fields);
};

struct Clip {
    struct Track {
        std::string object;         // below the animator's own, or that one
        std::string field;          // a number, switch or colour of it or of a component: "alpha", "fill", "color"
        std::vector<Curve> curves;  // one, or the four channels of a colour

        static std::vector<Curve> ReadCurves(const std::string& text);  // a Curve, or "0 ~, 0.2 #FF8800"
        AnimatedField FieldBelow(SceneObject& root) const;              // throws DataError
    };
    struct Call {
        float time = 0;
        BoundOperation operation;
    };
    std::string name;
    float length = 0;
    float done = -1;  // when those who wait for it go on; else at its end
    bool loops = false;
    bool starts = false;        // plays whenever the object becomes active
    std::string next;           // played afterwards
    AnimatorConditions when;    // plays by itself when a parameter changes and these hold
    std::string timeParameter;  // it does not run, but stands at the part of its length (0 to 1) that this one gives
    int layer = 0;              // clips of different layers run at the same time
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time
    std::vector<AnimatorTransition> transitions;
    void Describe(Fields& fields);
};

// Plays clips, one on each layer.  With transitions it is a state machine whose states are its clips; a clip that has
// ended stays the current state.  Events are raised in the animators' step of a frame, and may start other clips.
class Animator : public Component {
public:
    std::vector<Clip> clips;
    std::vector<AnimatorTransition> transitions;  // from any state
    float speed = 1;
    bool keepsState = false;                       // when switched off and on again; else it begins anew
    std::map<std::string, std::string> overrides;  // clips that take the place of others, by name

    Event<std::string> left, entered;  // in this order, before a clip's first frame is shown
    Event<std::string> done;           // at the clip's time `done`
    Event<std::string> cycleEnded;     // at the end of a clip, and of each round of one that loops
    Event<std::string> fired;          // a named event: <Call time="0.4" operation="Fire('StartVO')"/>

    // A trigger that a transition names stays set until that is taken.  Any other starts the clip of its name with the
    // next frame, one trigger a frame.  A clip that does not exist takes 0.25 s, so whoever waits still hears `done`.
    void SetTrigger(std::string name);
    void ResetTrigger(std::string name);

    // Parameters are 0 until they are set, here or in the screen: Animator.parameters='{"Failure Animations": 3}'.
    void SetBool(const std::string& name, bool value) { SetParameter(name, value); }
    void SetInteger(const std::string& name, int value) { SetParameter(name, value); }
    void SetFloat(const std::string& name, float value) { SetParameter(name, value); }
    int GetInteger(const std::string& name) const { return int(Parameter(name)); }
    float GetFloat(const std::string& name) const { return float(Parameter(name)); }
    bool HasParameter(const std::string& name) const { return parameters.contains(name); }

    void Play(std::string name);                  // now; what only the clip before moved stays where it is
    void PlayFrom(std::string name, float part);  // of its length; calls before that are made at once
    // Blends from the present pose into the clip; what only the clip before moved goes back to rest.
    void CrossFade(std::string name, float seconds, std::optional<bool> loops = {});
    void Evaluate() { Animate(0); }
    void Fire(std::string event) { fired.Raise(std::move(event)); }

    bool IsPlaying(const std::string& name) const;
    std::optional<float> PartPlayed(const std::string& name) const;  // 0 to 1; none: it does not play
    const Clip* Find(const std::string& name) const;
    std::string CurrentState(int layer = 0) const;  // empty before the first clip
    float Time(int layer = 0) const;                // seconds into the current round of its clip
    void SetTime(float seconds, int layer = 0);     // calls that it jumps over are not made

    void Enabled() override;
    void Disabled() override;
    void Animate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    using Value = std::optional<AnimatedField::Value>;
    struct Target {
        AnimatedField field;
        Value rest;                // before it was ever animated
        Value from;                // at the start of a cross-fade
        const Clip::Track* track;  // none: it goes back to rest
        Value At(float time, float weight) const;
    };
    struct Playing {
        Clip clip;
        float time = 0, elapsed = 0;  // in this round; in all
        float fade = 0, faded = 0;
        bool isAnnounced = false, isNew = true, isDone = false, hasEnded = false;
        std::size_t called = 0;  // of its calls
        std::vector<Target> targets;
    };
    using Switches = std::vector<std::pair<AnimatedField, Value>>;

    double Parameter(const std::string& name) const;
    void SetParameter(const std::string& name, double value);
    bool Holds(const AnimatorConditions& conditions) const;
    bool HasTransition(const std::function<bool(const AnimatorTransition&)>& fits) const;
    const AnimatorTransition* DueTransition(int layer) const;
    void TakeTransition(int layer);

    std::unique_ptr<Playing> Prepare(const std::string& name);
    Value RestOf(const AnimatedField& field);
    Playing* On(int layer) const;
    void Announce(int layer);
    void Advance(int layer, float seconds);
    static Switches Pose(Playing& now, float seconds);

    std::map<int, std::unique_ptr<Playing>> playing;  // by layer
    std::map<int, std::string> announced;             // what was last `entered` there
    std::map<std::string, double> parameters;
    std::set<std::string> triggers;   // that wait for a transition
    std::vector<std::string> queued;  // clips that start with the next frames
    std::vector<std::pair<AnimatedField, Value>> rests;
};
