/*
 * Turns names of events into sounds of the mixer. Play sends an event either through the bursts or
 * straight to PlayNow, which finds its entry, reads its clips if they are not in memory yet, and
 * remembers the voice by its channel. Music takes another way: only its name and volume are kept,
 * and the mixer gets the path of its file. Step has to run each frame, as it moves the clock on
 * which all pauses are measured, looks for a device, forgets finished voices and sets the volume
 * of the music.
 */
#include "Sounds.h"

#include "Resources.h"

static MuteAudioType TypeOf(const std::string& event) {
    return event.starts_with("music/") ? MuteAudioType::Music
           : event.starts_with("vo/")  ? MuteAudioType::Vo
                                       : MuteAudioType::Sfx;
}

// The clips stand in the order of the pitches, so an index into one is an index into the other. A
// file that gives no clip leaves the list empty.
static std::vector<Mixer::Clip> Read(const std::filesystem::path& file, const std::vector<int>& pitches) {
    std::vector<Mixer::Clip> clips;
    if (Mixer::Clip clip = Mixer::Read(file))
        for (int semitones : pitches) clips.push_back(Mixer::Shift(clip, semitones));
    return clips;
}

void SoundEvent::Describe(Fields& fields) {
    fields("sound", sound).Required();
    fields("volume", volume);
    fields("pitch", pitch);
    fields("climbs", climbs);
    fields("loops", loops);
    fields("hushesMusic", hushesMusic);
    fields("burst", burst);
    fields("haptic", haptic);
}

// Reads the table at the first call. The pointers lead into the maps of bundles, whose elements
// stay in place when others are added. If two bundles have the same event, the one whose name
// sorts last wins. The result is null for an unknown event.
Sounds::Entry* Sounds::Find(const std::string& event) {
    if (entries.empty()) {
        // It also keeps the map from being empty, so a table without events is not read again at
        // each call.
        entries[""];  // nothing sounds like nothing
        auto text = resources.ReadText("Settings/Sounds", ".json");
        Guard("Settings/Sounds.json", [&] { FromJson(ParseJson(text.value_or("{}")), bundles); });
        for (auto& [name, bundle] : bundles)
            for (auto& [event, entry] : bundle) entries[event] = &entry;
    }
    auto found = entries.find(event);
    if (found != entries.end()) return found->second;
    LogOnce(LogLevel::Warn, "there is no sound \"" + event + "\"");
    return nullptr;
}

std::optional<HapticEffectType> Sounds::HapticOf(const std::string& event) {
    const Entry* entry = Find(event);
    return entry ? entry->haptic : std::nullopt;
}

// ---- The device ----

void Sounds::LookForDevice() {
    constexpr double pause = 10;
    if (mixer.HasJustOpened()) {
        for (Entry* entry : entries | std::views::values)
            if (entry) entry->clips.clear();  // in the form of the device before
        for (const std::string& bundle : loaded) Load(bundle);
        BeginMusic();
    }
    const bool isMissing = !mixer.IsOpening() && (!mixer.IsOpen() || mixer.WasTakenAway());
    // Open sets the time to 0, so the next Step looks at once; a look at 12 seconds puts the next
    // one at 22.
    if (!isMissing || !nextLookForDevice || clock < *nextLookForDevice) return;
    nextLookForDevice = clock + pause;
    mixer.Close();
    // Their channels belonged to the device that was just closed.
    voices.clear();
    mixer.Open();
}

void Sounds::BeginMusic() {
    // Find cannot give null here: PlayNow sets the music only after it has found its entry.
    if (mixer.IsOpen()) mixer.PlayMusic(music.empty() ? "" : FileOf(*Find(music)).value_or(""));
}

// ---- Playing ----

void Sounds::Play(const std::string& event) {
    if (event.empty()) return;
    Entry* entry = Find(event);
    if (entry && entry->burst)
        bursts.PlaySound(event, *entry->burst);
    else
        PlayNow(event);
}

void Sounds::PlayNow(const std::string& event) {
    // Raised before anything can return, so listeners are told even without a device or an entry.
    played.Raise(event);
    Entry* entry = Find(event);
    if (!entry) return;
    // Decibels become a factor: 0 gives 1, -20 gives 0.1.
    Voice voice = {event, TypeOf(event), float(std::pow(10, entry->volume / 20))};
    if (voice.type == MuteAudioType::Music) {
        // Kept even while there is no device; LookForDevice starts it once one has opened.
        music = event;
        // Step takes this over only when the music before has ended, which until then keeps its
        // own volume.
        nextMusicVolume = voice.volume;
        return BeginMusic();
    }
    if (!mixer.IsOpen()) return;
    // A dropped play leaves lastPlayed alone: of plays at 0, 0.03 and 0.05 seconds the second is
    // dropped and the third is heard.
    if (clock - entry->lastPlayed < tooClose) return;
    double before = std::exchange(entry->lastPlayed, clock);
    if (entry->clips.empty())
        if (auto file = FileOf(*entry)) entry->clips = Read(entry->file = *file, PitchesOf(*entry));
    if (entry->clips.empty()) return;
    const Mixer::Clip& clip = entry->clips[ChoosePitch(*entry, clock - before)];
    if (entry->hushesMusic) voice.hushEnds = clock + 0.7 * Mixer::LengthOf(clip);
    int channel = mixer.Play(clip, VolumeOf(voice), entry->loops);
    if (channel >= 0) voices[channel] = voice;
}

std::size_t Sounds::ChoosePitch(Entry& entry, double pause) {
    int count = int(entry.clips.size());
    // With a single clip the cycle below would have length 0, and the remainder would divide by
    // it.
    if (count < 2) return 0;
    if (!entry.climbs) return std::size_t(random.Next(count));
    constexpr double longestPause = 1.5;
    if (pause > longestPause) entry.next = 0;
    // Up and down without repeating either end: three clips have a cycle of 4, and the places 0,
    // 1, 2, 3 give the clips 0, 1, 2, 1.
    int place = entry.next++ % (2 * count - 2);
    return std::size_t(std::min(place, 2 * count - 2 - place));
}

void Sounds::StopSound(const std::string& event) {
    if (event == music) {
        music.clear();
        BeginMusic();
    }
    for (auto& [channel, voice] : voices)
        if (voice.event == event) mixer.Stop(channel);
}

void Sounds::SetMuted(MuteAudioType type, bool isMuted) {
    muted[std::size_t(type)] = isMuted;
    // Muted voices play on at volume 0, so they are heard again from where they are by then when
    // the switch goes back.
    for (auto& [channel, voice] : voices) mixer.SetVolume(channel, VolumeOf(voice));
    ApplyMusicVolume();  // now: while an advert runs there may be no frames
}

void Sounds::ApplyMusicVolume() {
    if (mixer.IsOpen()) mixer.SetMusicVolume(IsMuted(MuteAudioType::Music) ? 0 : musicVolume * hush);
}

void Sounds::Step(double time, float seconds) {
    clock += seconds;
    bursts.Settle(time);
    LookForDevice();
    if (!mixer.IsOpen()) return;
    mixer.Step();
    // Before the hush is judged, so that a sound that was stopped early no longer holds the music
    // down.
    std::erase_if(voices, [this](auto& voice) { return !mixer.IsPlaying(voice.first); });
    bool isHushed = std::ranges::any_of(voices | std::views::values, [this](const Voice& voice) {
        return voice.hushEnds > clock && !IsMuted(voice.type);
    });
    // Down from 1 to 0.25 takes about 0.19 seconds, back up 0.75.
    hush = std::clamp(hush + (isHushed ? -4 : 1) * seconds, 0.25f, 1.0f);
    if (!mixer.IsMusicEnding()) musicVolume = nextMusicVolume;
    ApplyMusicVolume();
}

// ---- Memory ----

std::optional<std::filesystem::path> Sounds::FileOf(const SoundEvent& event) const {
    auto file = resources.Find("sounds/" + event.sound, ".ogg");
    if (!file) LogOnce(LogLevel::Warn, "[audio] Missing audio clip: " + event.sound);
    return file;
}

std::vector<int> Sounds::PitchesOf(const SoundEvent& event) {
    if (event.climbs) return {0, 2, 4, 7, 9, 12, 14, 16, 19};
    return event.pitch.empty() ? std::vector{0} : event.pitch;
}

// The event is taken by value because the coroutine may outlive the caller's string. It must be in
// the table, since the results of Find are not checked.
Task<> Sounds::LoadBeside(std::string event) {
    auto file = FileOf(*Find(event));
    if (!file) co_return;
    auto clips =
        co_await RunOnWorker([file = *file, pitches = PitchesOf(*Find(event))] { return Read(file, pitches); });
    Entry& entry = *Find(event);
    if (FileOf(entry) != file) co_return;  // a pack has come or gone meanwhile
    entry.clips = std::move(clips);
    entry.file = *file;
}

void Sounds::Load(const std::string& bundle) {
    // Makes sure that the table has been read before bundles is used.
    Find("");
    loaded.insert(bundle);
    // The name is already in loaded, from which LookForDevice loads the bundle when a device
    // opens.
    if (!mixer.IsOpen()) return;
    for (auto& [event, entry] : bundles[bundle])
        if (entry.clips.empty() && TypeOf(event) != MuteAudioType::Music) (void)LoadBeside(event);
}

void Sounds::Unload(const std::string& bundle) {
    loaded.erase(bundle);
    for (auto& [event, entry] : bundles[bundle]) entry.clips.clear();
}

void Sounds::ForgetReplacedClips() {
    // A file that is gone gives an empty optional, which differs from every path, so its clips go
    // too.
    for (Entry* entry : entries | std::views::values)
        if (entry && !entry->clips.empty() && FileOf(*entry) != entry->file) entry->clips.clear();
}

int Sounds::CountClips() const {
    int count = 0;
    for (const Entry* entry : entries | std::views::values) count += entry ? int(entry->clips.size()) : 0;
    return count;
}
