#pragma once
// Plays clips: fields of objects that change along curves, and operations called at their time.
#include "Scene.h"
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

struct Clip {
    struct Track {
        std::string object;  // below the animator's own, or that one
        std::string field;   // a number, switch or part of a component: "alpha", "fill"
        Curve curve;
    };
    struct Call {
        float time = 0;
        BoundOperation operation;
    };
    std::string name;
    float length = 0;
    float done = -1;  // when those who wait for it go on; else at its end
    bool loops = false;
    bool starts = false;  // plays whenever the object becomes active
    std::string next;     // played afterwards
    std::string when;     // plays by itself when this parameter becomes true: "isOn", "!isOn", "stars=3"
    int layer = 0;        // clips of different layers run at the same time
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time
    void Describe(Fields& fields);
};

class Animator : public Component {
public:
    std::vector<Clip> clips;
    float speed = 1;
    bool keepsState = false;                       // when switched off and on again; else it begins anew
    std::map<std::string, std::string> overrides;  // clips that take the place of others, by name

    // The clip of a trigger starts with the next frame, one trigger a frame.  One that does not exist takes 0.25 s, so
    // whoever waits for its end still hears of it.
    Event<std::string> done;
    void SetTrigger(std::string name);
    void ResetTrigger(std::string name);
    void SetBool(std::string name, bool value) { SetInteger(std::move(name), value); }
    void SetInteger(std::string name, int value);

    void Play(std::string name);                  // now
    void PlayFrom(std::string name, float part);  // of its length; calls before that are made at once
    void Evaluate() { Animate(0); }
    bool IsPlaying(const std::string& name) const;
    std::optional<float> PartPlayed(const std::string& name) const;  // 0 to 1; none: it does not play
    const Clip* Find(const std::string& name) const;

    void Enabled() override;
    void Disabled() override;
    void Animate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    struct Target {  // a field found for a track
        Ref<SceneObject> object;
        const FieldType* type;
        void* value;
        float rest;
        const Curve* curve;
        bool isSwitch;  // of the object itself
    };
    struct Playing {
        Clip clip;
        float time = 0;
        bool isNew = true, isDone = false;
        std::size_t called = 0;  // of its calls
        std::vector<Target> targets;
    };
    std::vector<Target> Bind(const Clip& clip);
    float RestOf(const Target& target);
    void Advance(int layer, float seconds);
    std::map<int, std::unique_ptr<Playing>> playing;  // by layer
    std::map<std::string, int> parameters;
    std::vector<Target> rests;  // what fields were before they were animated
    std::vector<std::string> triggers;
};
