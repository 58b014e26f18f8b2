#pragma once
// Sounds by the name of their event: "ui/select".  What an event plays, and how, stands in data/Settings/Sounds.json.
#include "AudioEventTriggerManager.h"
#include "HapticEffectType.h"
#include "Mixer.h"
#include "base/RandomNumberProvider.h"

class Resources;

ENUM(MuteAudioType, Sfx, Music, Vo);  // which of the player's switches silences a sound

struct SoundEvent {
    std::string sound;         // a file below "sounds"
    float volume = 0;          // in decibels; by themselves all sounds are equally loud
    std::vector<int> pitch;    // in semitones: one of them at random
    bool climbs = false;       // instead up a scale, and down again, as long as the plays follow each other closely
    bool loops = false;        // until it is stopped; music always does
    bool hushesMusic = false;  // until it begins to die away
    std::optional<AudioTriggerConfiguration> burst;
    std::optional<HapticEffectType> haptic;  // what is felt with it
    void Describe(Fields& fields);
};

class Sounds {
public:
    explicit Sounds(const Resources& resources) : resources(resources) {}
    // Until then, and while there is no device, nothing is heard.  It looks for one every ten seconds.
    void Open() { nextLookForDevice = 0; }
    bool HasDevice() const { return mixer.IsOpen(); }

    void Play(const std::string& event);      // music takes the place of the music before
    static constexpr double tooClose = 0.04;  // in seconds: twice the same within them would only be louder
    void StopSound(const std::string& event);
    void SetMuted(MuteAudioType type, bool isMuted);
    bool IsMuted(MuteAudioType type) const { return muted[std::size_t(type)]; }

    // The table's events stand in bundles.  A sound comes into memory with its bundle, beside the game, or when it is
    // first played.
    void Load(const std::string& bundle);
    void Unload(const std::string& bundle);
    void ForgetReplacedClips();  // those for which the resources have another file by now, or none
    int CountClips() const;      // in memory

    Event<std::string> played;  // each event, in the moment in which it is heard or would be
    std::optional<HapticEffectType> HapticOf(const std::string& event);
    // At the end of a frame, after all that may have asked for sounds; the time is the game's.
    void Step(double time, float seconds);

private:
    struct Entry : SoundEvent {
        std::vector<Mixer::Clip> clips;  // one for each pitch
        std::filesystem::path file;      // from which they were read
        int next = 0;                    // of those that climb
        double lastPlayed = -1;
    };
    struct Voice {
        std::string event;
        MuteAudioType type;
        float volume;
        double hushEnds = 0;
    };
    Entry* Find(const std::string& event);
    void LookForDevice();
    void BeginMusic();
    void PlayNow(const std::string& event);
    std::optional<std::filesystem::path> FileOf(const SoundEvent& event) const;
    static std::vector<int> PitchesOf(const SoundEvent& event);
    Task<> LoadBeside(std::string event);
    std::size_t ChoosePitch(Entry& entry, double pause);
    void ApplyMusicVolume();
    float VolumeOf(const Voice& voice) const { return IsMuted(voice.type) ? 0 : voice.volume; }

    const Resources& resources;
    Mixer mixer;
    std::map<std::string, std::map<std::string, Entry>> bundles;
    std::set<std::string> loaded;  // of the bundles
    std::unordered_map<std::string, Entry*> entries;
    AudioEventTriggerManager bursts{[this](const std::string& event) { PlayNow(event); }};
    std::map<int, Voice> voices;  // by channel
    RandomNumberProvider random;
    std::string music;
    float musicVolume = 1, nextMusicVolume = 1, hush = 1;
    bool muted[3] = {};
    std::optional<double> nextLookForDevice;  // by the clock; none: nobody wants to hear anything
    double clock = 0;                         // in seconds; it never stands still, as the game's time may
};
