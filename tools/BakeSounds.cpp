// bake-sounds SCORES SOUNDFONT OUT: plays the sounds that the scores in art/sounds describe, into Ogg files.
// bake-sounds SCORES OUT: listens to them, and tells what ears would not like.
// It stands alone, so that only changes to scores bake anew.
#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <random>
#include <span>
#include <sstream>
#include <thread>
#include <vector>

#include "Loudness.h"

#include <fluidsynth.h>
#include <fmt/format.h>
#include <sndfile.h>

// Turns text scores into Ogg files, or reads such files back and checks them. Reader fills Sounds
// with parts, voices and notes, whose times count in whole notes. Record lays the parts end to
// end, has each voice played alone by Synthesise or an Orchestra, balances it by its measured
// loudness and mixes it in; Trim, Level and Write finish the file. Listen applies its limits to
// the finished files, and they must agree with those that Level and Trim work to. Errors travel as
// exceptions up to Complaints::Guard, which prints and counts them; the count decides the exit
// code and whether baked files are kept.
struct Complaint : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The synthesiser, the loudness measure and the files share this rate, so times in seconds become
// frames by one multiplication.
constexpr int rate = 44100;

using Recording = std::vector<Frame>;

// ---- The score ----

struct Chord {
    // They carry no octave: Above puts them into the range of a voice.
    std::vector<int> tones;  // 0 to 11; C is 0
    // The bass may differ from the root, as in "C/G". The fifth lies seven half tones above the
    // root whatever the kind, so also for "dim", whose own tone is the sixth.
    int bass = 0, fifth = 0;
};

struct Note {
    // Counted from the beginning of the part; Record adds the length of the parts before it to its
    // own copies.
    double start, length;  // in whole notes
    // A drum has its key number here, and a note that does not glide has the same value twice.
    int from, to;          // it glides from one pitch to the other; middle C is 60
    double accent;         // in decibels
};

struct Voice {
    std::string instrument;
    double unit = 1 / 8.0;  // the length of a note, in whole ones
    double loudness = 0;    // in decibels, against the others
    double pan = 0;         // from -1, left, to 1
    int lowest = 48;        // chord tones are counted from here
    bool swells = false;    // and ebbs, instead of fading
    std::vector<Note> notes;
};

// A bar is one whole note, so `length` is also the number of bars, and the whole part of a note's
// start is the index of its chord.
struct Part {
    double length = 0;
    // Whether this is empty changes how voices are read: only with chords are their notes repeated
    // to fill the part, and only then do digits, "root" and "fifth" mean something.
    std::vector<Chord> chords;  // one a bar
    std::vector<Voice> voices;
};

struct Sound {
    // `order` holds one letter for each part to play, repeats included; if it is empty, part A is
    // played once.
    std::string name, order;
    bool loops = false;
    // A swing of 0.5 is even; 0.6 makes the first eighth longer and the second shorter, while
    // quarters stay where they are.
    double tempo = 120, swing = 0.5;  // quarters a minute; the share of the first eighth in a quarter
    std::map<char, Part> parts;
};

static const std::map<std::string, double> dynamics = {{"ppp", -30}, {"pp", -24}, {"p", -18}, {"mp", -12},
                                                       {"mf", -6},   {"f", 0},    {"ff", 6}};
// ReadTone returns these keys as if they were pitches. It tries note letters first, so a name must
// not begin with a capital from A to G.
static const std::map<std::string, int> drums = {
    {"kick", 36},   {"rim", 37},      {"snare", 38},  {"clap", 39},       {"hat", 42},    {"tom", 45},
    {"cymbal", 49}, {"bell", 53},     {"splash", 55}, {"tambourine", 54}, {"bongo", 60},  {"conga", 63},
    {"cabasa", 69}, {"maracas", 70},  {"guiro", 73},  {"scraper", 74},    {"claves", 75}, {"block", 76},
    {"cuica", 78},  {"triangle", 81}, {"shaker", 82}, {"jingle", 83},     {"chimes", 84}, {"castanets", 85}};
// Half tones above the root. The order within a kind does not matter, as ReadTone sorts the tones
// after placing them.
static const std::map<std::string, std::vector<int>> chordKinds = {
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},       {"7", {0, 4, 7, 10}},    {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},    {"m6", {0, 3, 7, 9}},    {"sus", {0, 5, 7}},
    {"9", {0, 2, 4, 10}},    {"m9", {0, 2, 3, 10}},  {"7sus", {0, 5, 7, 10}}, {"69", {0, 2, 4, 9}},
    {"dim", {0, 3, 6}},      {"add9", {0, 2, 4, 7}}, {"maj9", {0, 2, 4, 11}}};

// "F#4" or "Bb"; the rest of the text stays.  Without an octave it is the nearest one to the note before.
static std::optional<int> ReadPitch(std::string_view& text, int before) {
    // The place of a letter is its distance from C in half tones: D stands at 2, F at 5, B at 11.
    // The blanks are the black keys.
    constexpr std::string_view letters = "C D EF G A B";
    auto letter = letters.find(text.empty() ? ' ' : text[0]);
    if (letter == letters.npos || text[0] == ' ') return std::nullopt;
    int pitch = int(letter);
    text.remove_prefix(1);
    if (text.starts_with('#')) ++pitch, text.remove_prefix(1);
    if (text.starts_with('b')) --pitch, text.remove_prefix(1);
    // "F#4" gives 6 + 12 * 5 = 66. Without a digit, the octave comes from rounding the distance to
    // `before`: after 60, "F" becomes 65, as 55 / 12 rounds to 5, but "G" becomes 55, as 53 / 12
    // rounds to 4.
    if (!text.empty() && std::isdigit(text[0])) {
        pitch += 12 * (text[0] - '0' + 1);
        text.remove_prefix(1);
    } else
        pitch += 12 * int(std::lround((before - pitch) / 12.0));
    return pitch;
}

// Reads the root, looks up what stands between it and a slash as the kind, then takes the bass
// from behind the slash. An unknown kind is a complaint.
static Chord ReadChord(const std::string& word) {
    std::string_view text = word;
    auto root = ReadPitch(text, 0);
    auto slash = text.find('/');
    auto kind = chordKinds.find(std::string(text.substr(0, slash)));
    if (!root || kind == chordKinds.end()) throw Complaint("what chord is \"" + word + "\"?");
    Chord chord;
    // A root read near 0 can be negative, hence the 12 before the remainder. "Gm7" has the root
    // -5, and its tones become 7, 10, 2 and 5.
    for (int tone : kind->second) chord.tones.push_back((*root + tone + 12) % 12);
    text.remove_prefix(slash == text.npos ? text.size() : slash + 1);
    chord.bass = (ReadPitch(text, 0).value_or(*root) + 12) % 12;
    chord.fifth = (*root + 7) % 12;
    return chord;
}

// The first pitch from `lowest` upwards that has this tone, so at most 11 above it. From 55, tone
// 0 gives 55 + (0 - 7 + 12) % 12 = 60.
static int Above(int lowest, int tone) { return lowest + (tone - lowest % 12 + 12) % 12; }

// Reads a score line by line. What it remembers between lines is the last sound and the current
// part, so order matters: a sound comes before its parts, and the chords of a part before the
// voices that follow them.
class Reader {
public:
    // Keeps a reference, so the vector must outlive the reader.
    explicit Reader(std::vector<Sound>& sounds) : sounds(sounds) {}

    void ReadLine(const std::string& line) {
        std::istringstream words(line);
        std::string word;
        if (!(words >> word) || word[0] == '#') return;
        if (word == "sound") return BeginSound(words);
        // Current() takes the last sound, so there must be one before anything below runs.
        if (sounds.empty()) throw Complaint("expected a sound first");
        if (word == "part") {
            // One letter; the lines that follow belong to this part until another is named.
            words >> part;
            return;
        }
        // Blanks between the letters do not matter, and a second "play" line adds to the first.
        // The letters are read into `part`, so a voice written below belongs to the last one
        // played, unless a "part" line comes between.
        if (word == "play") {
            while (words >> part) sounds.back().order += part;
            return;
        }
        auto colon = line.find(':');
        if (colon == line.npos) throw Complaint("expected a colon behind the instrument");
        std::istringstream notes(line.substr(colon + 1));
        if (line.substr(0, colon) == "chords") {
            // Bar lines between chords are only for the eye, as each chord fills a bar. A second
            // line of chords makes the part longer.
            while (notes >> word)
                if (word != "|") Current().chords.push_back(ReadChord(word));
            Current().length = double(Current().chords.size());
        } else
            ReadVoice(line.substr(0, colon), notes);
    }

private:
    // Creates the part when it is first mentioned.
    Part& Current() { return sounds.back().parts[part]; }

    void BeginSound(std::istringstream& words) {
        Sound& sound = sounds.emplace_back();
        // A new sound starts in part A again, so a sound of one part needs neither "part" nor
        // "play".
        part = 'A';
        std::string word;
        words >> sound.name;
        while (words >> word)
            if (word == "loops")
                sound.loops = true;
            else if (word == "tempo")
                words >> sound.tempo;
            else if (word == "swing")
                words >> sound.swing;
            else
                throw Complaint("what does \"" + word + "\" mean?");
    }

    // Words before the colon that are no option make up the name of the instrument, joined by
    // blanks. The notes behind the colon are checked bar by bar, then laid out over the part.
    void ReadVoice(const std::string& description, std::istringstream& tokens) {
        Voice voice;
        std::istringstream words(description);
        std::string word;
        while (words >> word)
            if (auto level = dynamics.find(word); level != dynamics.end())
                voice.loudness = level->second;
            else if (word.starts_with("1/"))
                voice.unit = 1 / std::stod(word.substr(2));
            else if (word == "left" || word == "right")
                voice.pan = word == "left" ? -0.5 : 0.5;
            else if (word == "swelling")
                voice.swells = true;
            else if (word == "from") {
                words >> word;
                std::string_view text = word;
                // A pitch without an octave is taken near middle C: "from G" means 55.
                voice.lowest = ReadPitch(text, 60).value_or(60);
            } else
                voice.instrument += (voice.instrument.empty() ? "" : " ") + word;

        std::vector<std::string> notes;
        std::size_t bar = 0;
        // Counts the words since the last bar line, rests and prolongations included: with a unit
        // of 1/8 there must be eight.
        auto endBar = [&] {
            if (double length = double(notes.size() - bar) * voice.unit; length != 1)
                throw Complaint(fmt::format("a bar of {} whole notes", length));
            bar = notes.size();
        };
        bool hasBars = false;
        while (tokens >> word)
            if (word == "|")
                endBar(), hasBars = true;
            else
                notes.push_back(word);
        // The last bar has no line behind it, so it is checked here. A line at the very end would
        // therefore open an empty bar and be refused.
        if (hasBars) endBar();

        double length = double(notes.size()) * voice.unit;
        // Without chords, the longest voice sets the length. With them, the notes must fit a whole
        // number of times: two bars go four times into eight chords. A voice without notes is
        // refused there too, since fmod by 0 gives NaN, which differs from 0.
        if (Current().chords.empty())
            Current().length = std::max(Current().length, length);
        else if (std::fmod(Current().length, length) != 0)
            throw Complaint(fmt::format("{} bars do not fit into {}", length, Current().length));
        // Stands outside the loop, so a repeat begins near the pitch on which the one before it
        // ended.
        int pitch = 60;
        // The words are read anew for each repeat, because "root" or "3" gives another pitch when
        // the chord has changed.
        for (double start = 0; start < Current().length; start += length) {
            for (std::size_t i = 0; i < notes.size(); ++i)
                AddNotes(notes[i], start + double(i) * voice.unit, voice, pitch);
            // Without chords, a voice shorter than the part is followed by silence instead of
            // being repeated.
            if (Current().chords.empty()) break;
        }
        Current().voices.push_back(std::move(voice));
    }

    // Turns one word into notes: "." rests, "_" prolongs, and "+" joins tones that sound together.
    // `pitch` carries the nearest octave from word to word.
    void AddNotes(const std::string& word, double start, Voice& voice, int& pitch) {
        if (word == ".") return;
        if (word == "_") {
            // The notes of a chord got their start from the same value, so comparing for equality
            // finds them all and the whole chord is held. At 1/8, "C4 _ _" lasts 3/8.
            for (double last = voice.notes.empty() ? 0 : voice.notes.back().start; Note & note : voice.notes)
                if (note.start == last) note.length += voice.unit;
            return;
        }
        std::string_view text = word;
        // After "C4+E4+G4" the next letter is looked for near 60, not near 67.
        std::optional<int> first;  // of a chord: what follows is near to it
        for (; !text.empty(); text.remove_prefix(1)) {
            Note note = {start, voice.unit, ReadTone(text, start, voice, pitch), 0, 0};
            pitch = note.to = note.from;
            if (text.starts_with('>')) {
                text.remove_prefix(1);
                // "C4>G4" goes from 60 to 67, and what follows is near the goal of the glide.
                pitch = note.to = ReadTone(text, start, voice, pitch);
            }
            for (; text.starts_with('!'); text.remove_prefix(1)) note.accent += 4;
            for (; text.starts_with('?'); text.remove_prefix(1)) note.accent -= 4;
            voice.notes.push_back(note);
            first = first.value_or(pitch);
            // Leaves before the loop's own step, which takes away the "+" and must not run on an
            // empty text.
            if (text.empty()) break;
            if (text[0] != '+') throw Complaint("what note is \"" + word + "\"?");
        }
        pitch = first.value_or(pitch);
    }

    // Takes one tone off the front of `text`: a pitch by letter, else a drum, else a tone of the
    // chord that sounds at `start`. Marks such as "!" or ">" stay for AddNotes.
    int ReadTone(std::string_view& text, double start, const Voice& voice, int before) {
        if (auto pitch = ReadPitch(text, before)) return *pitch;
        auto name = std::string(text.substr(0, text.find_first_of("+!?>")));
        text.remove_prefix(name.size());
        if (auto drum = drums.find(name); drum != drums.end()) return drum->second;
        if (Current().chords.empty()) throw Complaint("what note is \"" + name + "\"?");
        // One chord a bar, a bar a whole note: a note at 2.75 takes the third chord.
        const Chord& chord = Current().chords.at(std::size_t(start));
        if (name == "root") return Above(voice.lowest, chord.bass);
        if (name == "fifth") return Above(voice.lowest, chord.fifth);
        if (name.size() != 1 || !std::isdigit(name[0])) throw Complaint("what note is \"" + name + "\"?");
        std::vector<int> tones;
        for (int tone : chord.tones) tones.push_back(Above(voice.lowest, tone));
        // Digits count upwards from the lowest tone in the range of the voice, which need not be
        // the root.
        std::ranges::sort(tones);
        // Digits beyond the tones of the chord go on an octave higher. For C from 48 the tones are
        // 48, 52 and 55; "5" has index 4, so it is 52 + 12 = 64.
        int index = name[0] - '1', count = int(tones.size());
        return tones[std::size_t(index % count)] + 12 * (index / count);
    }

    std::vector<Sound>& sounds;
    char part = 'A';
};

// ---- The players ----

static double Decibels(double level) { return 20 * std::log10(level + 1e-9); }
// The way back from decibels to a factor: -20 gives 0.1.
static float Factor(double decibels) { return float(std::pow(10, decibels / 20)); }

static double Peak(std::span<const Frame> recording) {
    float peak = 0;
    for (const Frame& frame : recording) peak = std::max({peak, std::abs(frame.left), std::abs(frame.right)});
    return peak;
}

// Sines, and noise round a pitch: drops, whooshes, steam.
static void Synthesise(const Voice& voice, const std::function<double(double)>& secondsAt, Recording& recording) {
    // The seed is fixed, so a voice gets the same noise whenever it is baked.
    std::minstd_rand random(7);
    std::uniform_real_distribution<double> noise(-1, 1);
    for (const Note& note : voice.notes) {
        // Begin and end are both cut to frames before they are subtracted, so notes that follow
        // each other leave no gap between them.
        auto begin = std::size_t(secondsAt(note.start) * rate);
        auto length = std::size_t(secondsAt(note.start + note.length) * rate) - begin;
        double phase = 0, level = Factor(note.accent);
        struct Band {  // lets through what is near a frequency
            double low[2] = {}, middle[2] = {};
            double operator()(double value, double frequency) {
                // This kind of filter becomes unstable when f grows too large; the cap at 7000 Hz
                // holds f at about 0.96.
                double f = 2 * std::sin(M_PI * std::min(frequency, 7000.0) / rate);
                // The second round filters the result of the first, which cuts away more of what
                // is far from the frequency.
                for (int twice = 0; twice < 2; ++twice) {
                    low[twice] += f * middle[twice];
                    middle[twice] += f * (value - low[twice] - 0.6 * middle[twice]);
                    value = middle[twice];
                }
                return value;
            }
        } left, right;
        for (std::size_t i = 0; i < length && begin + i < recording.size(); ++i) {
            double part = double(i) / double(length);
            // Glides evenly in half tones, not in hertz: halfway from 57 to 69 it is at 63, about
            // 311 Hz.
            double frequency = 440 * std::exp2((note.from - 69 + (note.to - note.from) * part) / 12);
            // Swelling, a note is loudest after about 61% of its length, where part^1.4 is 0.5.
            // Otherwise it rises within 90 frames, some 2 ms, so that it does not click, then
            // decays; the last factor brings it to zero at its end.
            double shape = voice.swells ? std::pow(std::sin(M_PI * std::pow(part, 1.4)), 2)
                                        : std::min(1.0, double(i) / 90) * std::exp(-6 * part) * (1 - part);
            Frame& frame = recording[begin + i];
            if (voice.instrument == "Tone") {
                // The phase is summed up, since the frequency may change from frame to frame; this
                // way a glide has no jumps in its wave.
                phase += 2 * M_PI * frequency / rate;
                auto value = float(shape * level * (std::sin(phase) + 0.12 * std::sin(2 * phase)));
                frame.left += value, frame.right += value;
            } else {
                // Both sides share one noise and each adds some of its own, so they are alike but
                // not the same, and the sound is wide.
                double both = noise(random);
                frame.left += float(shape * level * left(both + 0.6 * noise(random), frequency));
                frame.right += float(shape * level * right(both + 0.6 * noise(random), frequency));
            }
        }
    }
}

// Plays one voice at a time on channel 0 of a synthesiser. Play changes the state of that
// synthesiser throughout, so each thread needs an Orchestra of its own.
class Orchestra {
public:
    explicit Orchestra(const char* file) : settings(new_fluid_settings(), delete_fluid_settings) {
        fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
        // Loads the samples of an instrument when it is chosen, not those of the whole file. It
        // must be set before the file is loaded.
        fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setnum(settings.get(), "synth.sample-rate", rate);
        fluid_settings_setnum(settings.get(), "synth.gain", 0.5);
        fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
        synth = {new_fluid_synth(settings.get()), delete_fluid_synth};
        font = fluid_synth_sfload(synth.get(), file, 1);
        if (font < 0) throw Complaint(std::string("cannot read the instruments of ") + file);
    }

    // `secondsAt` tells when a whole note begins.
    void Play(const Voice& voice, const std::function<double(double)>& secondsAt, bool isHuman, Recording& recording) {
        // Notes become a list of these, which is sorted by time and then worked through while the
        // synthesiser renders the stretches between them.
        struct Change {
            double time;
            int key, value;  // of a key: how hard it is pressed, 0 lets it go; key -1: the bend
        };
        std::vector<Change> changes;
        std::minstd_rand random(unsigned(std::hash<std::string>()(voice.instrument)));
        // When not human, the range is from 0 to 0 and nothing strays. Record asks for the human
        // way in loops only.
        std::uniform_real_distribution<double> human(isHuman ? -1 : 0, isHuman ? 1 : 0);
        for (const Note& note : voice.notes) {
            double start = secondsAt(note.start), end = secondsAt(note.start + note.length);
            // A voice marked "mf" and a note with "!" give 92 - 8.4 + 16, so about 100, give or
            // take 5 if human. The clamp also keeps it above 0, which would mean letting go.
            int velocity = int(std::lround(92 + voice.loudness * 1.4 + note.accent * 4 + human(random) * 5));
            // Strays up to 7 ms late but never early: a time before 0 could not be turned into a
            // frame.
            changes.push_back({start + std::max(0.0, 0.007 * human(random)), note.from, std::clamp(velocity, 20, 127)});
            // Let go a little early, so that the key is free when the next note strikes it again.
            changes.push_back({end - 0.004, note.from, 0});
            double time = start;
            // Runs at least once, so a note that does not glide sets the bend back to the middle
            // after one that did. A glide gets a new value every 4 ms.
            do {
                // The wheel spans 24 half tones either way, as set below. A glide up by 12 ends
                // near 0.5, which is 8192 + 4096 = 12288.
                double bend = (time - start) / (end - start) * (note.to - note.from) / 24;
                changes.push_back({time, -1, std::clamp(8192 + int(8192 * bend), 0, 16383)});
                time += 0.004;
            } while (note.to != note.from && time < end);
        }
        // Held notes and glides reach past the start of later ones, but rendering only goes
        // forward. Changes at the same time keep the order in which they were added.
        std::ranges::stable_sort(changes, {}, &Change::time);

        // Ends what the voice before left sounding. It also resets the channel, so the instrument
        // and the range of the bend must be set after it.
        fluid_synth_system_reset(synth.get());
        Choose(voice.instrument);
        fluid_synth_pitch_wheel_sens(synth.get(), 0, 24);
        std::size_t done = 0;
        // Renders up to a frame, but not past the recording, and does nothing if that place is
        // reached already. Changes sent to the synthesiser take effect from `done` on.
        auto playUntil = [&](std::size_t place) {
            place = std::min(place, recording.size());
            if (place <= done) return;
            // The frames are written as one row of floats, left and right by turns, which needs
            // Frame to hold just these two.
            float* target = &recording[done].left;
            fluid_synth_write_float(synth.get(), int(place - done), target, 0, 2, target, 1, 2);
            done = place;
        };
        for (const Change& change : changes) {
            playUntil(std::size_t(change.time * rate));
            if (change.key < 0)
                fluid_synth_pitch_bend(synth.get(), 0, change.value);
            else if (change.value > 0)
                fluid_synth_noteon(synth.get(), 0, change.key, change.value);
            else
                fluid_synth_noteoff(synth.get(), 0, change.key);
        }
        // After the last change it renders in pieces of a fifth of a second until one is nearly
        // silent; the rest of the recording keeps its zeros.
        while (done < recording.size()) {
            std::size_t from = done;
            playUntil(done + rate / 5);
            if (Peak({&recording[from], done - from}) < 1e-5) break;  // it has died away
        }
    }

private:
    // Takes the first preset whose name begins with `instrument`, so a shortened name works, and
    // the order in the file decides between several.
    void Choose(const std::string& instrument) {
        fluid_sfont_t* instruments = fluid_synth_get_sfont_by_id(synth.get(), font);
        fluid_sfont_iteration_start(instruments);
        while (fluid_preset_t* preset = fluid_sfont_iteration_next(instruments))
            if (std::string_view(fluid_preset_get_name(preset)).starts_with(instrument)) {
                fluid_synth_program_select(synth.get(), 0, font, fluid_preset_get_banknum(preset),
                                           fluid_preset_get_num(preset));
                return;
            }
        throw Complaint("there is no instrument \"" + instrument + "\"");
    }

    // Declared before the synthesiser, so it is destroyed after it, as the synthesiser uses these
    // settings while it lives.
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings;
    std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth = {nullptr, delete_fluid_synth};
    int font = 0;
};

// ---- The recording ----

static double SecondsAt(const Sound& sound, double wholeNotes) {
    // The small addend keeps a time that rounding put just below a quarter from counting as the
    // end of the one before.
    double quarters = wholeNotes * 4, quarter = std::floor(quarters + 1e-9), part = quarters - quarter;
    // Stretches the first half of a quarter to the share `swing` and squeezes the second into the
    // rest. At tempo 120 and swing 0.6, an eighth after the beat comes at 0.3 s instead of 0.25 s.
    double swung = part < 0.5 ? part * 2 * sound.swing : sound.swing + (part - 0.5) * 2 * (1 - sound.swing);
    return (quarter + swung) * 60 / sound.tempo;
}

static Recording Record(const Sound& sound, Orchestra& orchestra) {
    std::vector<Voice> voices;
    double length = 0;
    for (char name : sound.order.empty() ? std::string("A") : sound.order) {
        auto part = sound.parts.find(name);
        if (part == sound.parts.end()) throw Complaint(fmt::format("there is no part {}", name));
        for (const Voice& voice : part->second.voices) {
            // In a loop, a voice that returns in another part is carried on as one, so its level
            // is measured over the whole loop and does not jump between parts. In other sounds,
            // each appearance is levelled by itself.
            auto same = std::ranges::find_if(voices, [&](const Voice& other) {
                return other.instrument == voice.instrument && other.pan == voice.pan
                       && other.loudness == voice.loudness;
            });
            // The copy gives up its notes because they are added below, shifted to where the part
            // begins.
            if (same == voices.end() || !sound.loops) same = voices.insert(voices.end(), voice), same->notes.clear();
            for (Note note : voice.notes) {
                note.start += length;
                same->notes.push_back(note);
            }
        }
        length += part->second.length;
    }
    auto secondsAt = [&](double wholeNotes) { return SecondsAt(sound, wholeNotes); };
    auto end = std::size_t(std::lround(secondsAt(length) * rate));
    // Four seconds more, for what rings on after the last note.
    Recording mix(end + 4 * rate);
    for (const Voice& voice : voices) {
        Recording alone(mix.size());
        if (voice.instrument == "Tone" || voice.instrument == "Noise")
            Synthesise(voice, secondsAt, alone);
        else
            orchestra.Play(voice, secondsAt, sound.loops, alone);
        // Instruments differ in loudness, so each voice is measured alone and brought to the level
        // its score asks for.
        float level = Factor(voice.loudness - Loudness(alone, rate));
        for (std::size_t i = 0; i < mix.size(); ++i) {
            // The nearer side stays as it is and the other gets weaker: at -0.5, left keeps 1 and
            // right gets 0.5.
            mix[i].left += alone[i].left * level * float(std::min(1.0, 1 - voice.pan));
            mix[i].right += alone[i].right * level * float(std::min(1.0, 1 + voice.pan));
        }
    }
    if (sound.loops) {  // what still rings at the end is heard at the beginning
        // The remainder lets a tail longer than the loop go round several times.
        for (std::size_t i = end; i < mix.size(); ++i)
            mix[i % end].left += mix[i].left, mix[i % end].right += mix[i].right;
        mix.resize(end);
    }
    return mix;
}

// Without the silence before and after, and without a click at either end.
static void Trim(Recording& recording) {
    double peak = Peak(recording);
    auto isAbove = [](double level) {
        return [level](const Frame& frame) { return std::max(std::abs(frame.left), std::abs(frame.right)) > level; };
    };
    // The end is cut at a fifth of the level used for the beginning, so that a sound may die away.
    // In a silent recording nothing is above 0, and all of it is erased.
    auto end = std::ranges::find_if(recording.rbegin(), recording.rend(), isAbove(peak * 0.002)).base();
    recording.erase(end, recording.end());
    auto begin = std::ranges::find_if(recording, isAbove(peak * 0.01));
    // Up to 30 frames before the first loud one stay, to have room for the fade.
    recording.erase(recording.begin(), begin - std::min<std::ptrdiff_t>(begin - recording.begin(), 30));
    // The outermost frame at either end is multiplied by 0. The fade out takes about 34 ms, but at
    // most half of the sound.
    std::size_t fadeIn = 30, fadeOut = std::min<std::size_t>(recording.size() / 2, 1500);
    auto fade = [&](Frame& frame, double part) { frame.left *= float(part), frame.right *= float(part); };
    for (std::size_t i = 0; i < std::min(fadeIn, recording.size()); ++i) fade(recording[i], double(i) / double(fadeIn));
    for (std::size_t i = 0; i < fadeOut; ++i) fade(recording[recording.size() - 1 - i], double(i) / double(fadeOut));
}

// All sounds are equally loud: how loud they are in the game stands in its table of events.
constexpr double usualLoudness = -18, highestPeak = -3;

static void Level(Recording& recording) {
    // The smaller gain wins: at a loudness of -30 and a peak of -10, 12 dB are wanted but only 7
    // allowed, so the sound stays below the usual loudness.
    double gain = std::min(usualLoudness - Loudness(recording, rate), highestPeak - Decibels(Peak(recording)));
    for (Frame& frame : recording) frame.left *= Factor(gain), frame.right *= Factor(gain);
}

using File = std::unique_ptr<SNDFILE, int (*)(SNDFILE*)>;

static void Write(const Recording& recording, const std::string& name) {
    SF_INFO info = {};
    info.samplerate = rate, info.channels = 2, info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    File file(sf_open(name.c_str(), SFM_WRITE, &info), sf_close);
    double quality = 0.2;
    // The quality has to be set before the first frames are written.
    if (file) sf_command(file.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t block = 4096;
    for (std::size_t i = 0; i < recording.size(); i += block) {
        auto count = sf_count_t(std::min(block, recording.size() - i));
        // If the file could not be opened, sf_strerror tells the reason when given null.
        if (!file || sf_writef_float(file.get(), &recording[i].left, count) != count)
            throw Complaint(name + ": " + sf_strerror(file.get()));
    }
}

// Noise where it is too loud, a click where it begins or ends, a seam in what is repeated.
static void Listen(const Sound& sound, const std::string& name) {
    SF_INFO info = {};
    File file(sf_open(name.c_str(), SFM_READ, &info), sf_close);
    if (!file || info.frames == 0) throw Complaint("cannot be read");
    Recording recording(std::size_t(info.frames));
    sf_readf_float(file.get(), &recording[0].left, info.frames);

    double loudness = Loudness(recording, rate), peak = Decibels(Peak(recording));
    fmt::print("{:24} {:5.1f} s  {:5.1f} dB, at most {:5.1f} dB\n", sound.name, double(info.frames) / rate, loudness,
               peak);
    // Level stops at -3 dB; the 2 dB between are room for what the encoding adds to a peak.
    if (peak > -1) throw Complaint("is distorted");
    // A sound that Level held back because of its peak may be quieter; only one whose peak is also
    // below -7 dB is refused.
    if (std::abs(loudness - usualLoudness) > 1.5 && peak < highestPeak - 4)
        throw Complaint("is not as loud as the others");
    // The last frames followed by the first ones, as they are heard when the sound starts over.
    auto ends = [&](std::size_t count) {
        Recording around(recording.end() - std::ptrdiff_t(count), recording.end());
        around.insert(around.end(), recording.begin(), recording.begin() + std::ptrdiff_t(count));
        return around;
    };
    auto largestStep = [](const Recording& part) {
        float step = 0;
        for (std::size_t i = 1; i < part.size(); ++i)
            step = std::max(
                {step, std::abs(part[i].left - part[i - 1].left), std::abs(part[i].right - part[i - 1].right)});
        return step;
    };
    // One frame from each end gives the step across the seam alone. It is a seam if that step
    // comes close to the largest of the 1000 frames around it, or is itself the largest. The
    // length check makes sure there are 500 at each end.
    if (sound.loops && info.frames > rate && largestStep(ends(1)) > largestStep(ends(500)) * 0.9f)
        throw Complaint("has a seam");
    if (sound.name.starts_with("loops/") && info.frames < 60 * rate)
        throw Complaint("is too short to be heard for long");
    // Compares just the first and the last frame, which Trim has faded to zero; -26 dB is about
    // 0.05.
    if (!sound.loops && Decibels(Peak(ends(1))) > -26) throw Complaint("clicks at an end");
}

class Complaints {
public:
    // Runs the work and turns an exception into a printed line, so that the caller goes on with
    // the next item. Guards can be nested: the inner one catches first.
    void Guard(const std::string& place, const std::function<void()>& work) {
        try {
            work();
        } catch (const std::exception& error) {
            // Taken only for the report, so the work itself runs in parallel.
            std::lock_guard lock(mutex);
            std::cerr << place << ": " << error.what() << "\n";
            ++count;
        }
    }
    // Reads without the lock, so it is to be called when no player is running, as after Bake has
    // joined them.
    int Count() const { return count; }

private:
    std::mutex mutex;
    int count = 0;
};

static std::vector<Sound> ReadScores(const std::string& directory, Complaints& complaints) {
    std::vector<Sound> sounds;
    for (auto& file : std::filesystem::directory_iterator(directory)) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream lines(file.path());
        // Fresh for each file, so a file that does not begin with a sound cannot add to one from
        // another file.
        std::vector<Sound> score;
        Reader reader(score);
        int number = 0;
        for (std::string line; std::getline(lines, line);)
            complaints.Guard(fmt::format("{}:{}", file.path().string(), ++number), [&] { reader.ReadLine(line); });
        for (Sound& sound : score) {
            // The file name becomes the directory: "rain" in loops.txt is "loops/rain", and Listen
            // goes by that prefix.
            sound.name = file.path().stem().string() + "/" + sound.name;
            sounds.push_back(std::move(sound));
        }
    }
    return sounds;
}

static void Bake(std::vector<Sound> sounds, const char* soundfont, const std::filesystem::path& directory,
                 Complaints& complaints) {
    std::filesystem::remove_all(directory);  // with sounds that no score has any more
    // Made before the players start, so they only have to write files.
    for (const Sound& sound : sounds) std::filesystem::create_directories((directory / sound.name).parent_path());
    std::ranges::stable_partition(sounds, &Sound::loops);  // the long ones first
    // Each player takes the next index in one atomic step, so no sound is played twice and a quick
    // player simply takes more.
    std::atomic<std::size_t> next = 0;
    auto play = [&] {
        complaints.Guard(soundfont, [&] {
            // One for each thread. If the soundfont cannot be read, the outer guard reports it and
            // this player ends.
            Orchestra orchestra(soundfont);
            for (std::size_t i = next++; i < sounds.size(); i = next++)
                complaints.Guard(sounds[i].name, [&] {
                    Recording recording = Record(sounds[i], orchestra);
                    // A loop keeps its exact length, or its end would no longer meet its beginning
                    // in time.
                    if (!sounds[i].loops) Trim(recording);
                    Level(recording);
                    Write(recording, directory / (sounds[i].name + ".ogg"));
                });
        });
    };
    // hardware_concurrency may return 0 when it does not know, hence at least one.
    std::vector<std::jthread> players(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& player : players) player = std::jthread(play);
    // Destroying a jthread waits for it. This must come before the count is read, and before the
    // locals that the players refer to are gone.
    players.clear();
    if (complaints.Count()) std::filesystem::remove_all(directory);  // so that the next build tries again
}

int main(int count, char** arguments) {
    // Misuse exits with 2, and complaints with 1.
    if (count != 3 && count != 4) return std::cerr << "bake-sounds SCORES [SOUNDFONT] OUT\n", 2;
    std::string directory = arguments[count - 1];
    Complaints complaints;
    // Complaints about the scores count as well: the sounds that could be read are still baked,
    // but Bake then removes the directory.
    std::vector<Sound> sounds = ReadScores(arguments[1], complaints);
    if (count == 4)
        Bake(std::move(sounds), arguments[2], directory, complaints);
    else
        for (const Sound& sound : sounds)
            complaints.Guard(sound.name, [&] { Listen(sound, directory + "/" + sound.name + ".ogg"); });
    return complaints.Count() != 0;
}
