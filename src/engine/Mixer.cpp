/*
 * Opens and closes the audio device on detached threads, so that a sound server that hangs holds
 * up the game for a second at most, and plays clips and one stream of music. Open starts an
 * attempt whose result lands in a shared atomic; HasJustOpened takes it over and makes the
 * channels, and Close gives everything back. Step must be called regularly: it lets go of clips
 * that have ended and begins the next music when the old one is over.
 */
#include "Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <future>
#include <mutex>
#include <thread>

static constexpr int mostSounds = 48, fadeTime = 500;  // milliseconds

// From any thread.
int Mixer::OnEvent(void* mixer, SDL_Event* event) {
    const bool isOpenedOne = event->adevice.which != 0;  // 0: one that nobody uses
    if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && isOpenedOne)
        static_cast<Mixer*>(mixer)->isGone = true;
    return 0;
}

static bool HasSoundCard() {
    // With an error code a missing directory gives an empty range instead of an exception, and so
    // the answer false.
    std::error_code none;
    return std::ranges::any_of(std::filesystem::directory_iterator("/dev/snd", none),
                               [](auto& file) { return file.path().filename().string().starts_with("pcm"); });
}

static bool OpenDevice() {
    // Without a card only a sound server can play.  Looking for a device all the same takes long, and ALSA fills the
    // terminal with its errors.
    HasSoundCard() ? void(SDL_ResetHint(SDL_HINT_AUDIODRIVER))
                   : void(SDL_SetHint(SDL_HINT_AUDIODRIVER, "pulseaudio,pipewire"));
    Mix_Init(MIX_INIT_OGG);  // here, and not by the first of several threads that read files
    // Blocks of 512 are heard 12 ms later.
    if (Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 512, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) == 0) return true;
    LogOnce(LogLevel::Warn, fmt::format("there is no sound: {}", SDL_GetError()));
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);  // the next try chooses its driver anew
    return false;
}

// A sound server that hangs keeps the thread for a minute or for good, and nobody can interrupt it: it is left alone.
static std::future<void> RunBesideTheGame(std::function<void()> work) {
    // Unlike the future of std::async, that of a packaged task does not wait when it is destroyed,
    // so a caller may drop it, as Open does.
    std::packaged_task<void()> task([work = std::move(work)] {
        static std::mutex oneAtATime;  // that of a game before may still be under way
        std::lock_guard lock(oneAtATime);
        work();
        // SDL cleans up thread-local data by itself only in threads that it has started.
        SDL_TLSCleanup();
    });
    auto end = task.get_future();
    std::thread(std::move(task)).detach();
    return end;
}

static void CloseDevice() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);  // which has the connection to the sound server
}

void Mixer::Open() {
    if (isOpen || opening) return;
    opening = std::make_shared<std::atomic<Opening>>(Opening::UnderWay);
    // The thread shares the state and knows nothing of the mixer, which may be destroyed before
    // the attempt ends.
    RunBesideTheGame([opening = opening] {
        const bool hasOpened = OpenDevice();
        Opening expected = Opening::UnderWay;
        // Only one side can replace UnderWay. If Close was first with Unwanted, the exchange fails
        // and this thread closes its own device; otherwise the device belongs to the mixer.
        const bool isWanted =
            opening->compare_exchange_strong(expected, hasOpened ? Opening::Succeeded : Opening::Failed);
        if (hasOpened && !isWanted) CloseDevice();
    });
}

bool Mixer::HasJustOpened() {
    if (!opening || *opening == Opening::UnderWay) return false;
    // Emptying `opening` makes the result count once, and after a failure lets Open try again.
    isOpen = *std::exchange(opening, nullptr) == Opening::Succeeded;
    if (!isOpen) return false;
    isGone = false;
    SDL_AddEventWatch(OnEvent, this);
    playing.resize(std::size_t(Mix_AllocateChannels(mostSounds)));
    return true;
}

void Mixer::Close() {
    const auto closeDevice = [] { RunBesideTheGame(CloseDevice).wait_for(1s); };
    // Succeeded here means a device that HasJustOpened has not taken over yet, so it is closed
    // here. If the attempt is still under way, its thread finds Unwanted and does that.
    if (opening && opening->exchange(Opening::Unwanted) == Opening::Succeeded) closeDevice();
    opening = nullptr;
    if (!std::exchange(isOpen, false)) return;
    // First the watch, which holds a pointer to this mixer; then playback, before the clips and
    // the stream that it reads are released.
    SDL_DelEventWatch(OnEvent, this);
    Mix_HaltMusic();
    Mix_HaltChannel(-1);
    Mix_FreeMusic(std::exchange(stream, nullptr));
    playing.clear();
    music.clear();
    closeDevice();
}

// ---- Sounds ----

Mixer::Clip Mixer::Read(const std::filesystem::path& file) { return {Mix_LoadWAV(file.c_str()), Mix_FreeChunk}; }

// Resamples with straight lines between frames. 12 semitones give speed 2 and half the length, -12
// give speed 0.5 and about twice the length.
Mixer::Clip Mixer::Shift(const Clip& clip, int semitones) {
    struct Frame {
        std::int16_t left, right;
    };
    // Relies on 16-bit stereo, which OpenDevice insists on: only the frequency may differ from
    // what it asks for.
    std::span from(reinterpret_cast<const Frame*>(clip->abuf), clip->alen / sizeof(Frame));
    if (semitones == 0 || from.size() < 2) return clip;
    double speed = std::exp2(semitones / 12.0);
    // Leaves room for the frame after each place: 1001 frames at speed 2 give 500, and the last
    // one reads frames 998 and 999.
    auto size = std::size_t(double(from.size() - 1) / speed);
    auto* to = static_cast<Frame*>(SDL_malloc(size * sizeof(Frame)));
    for (std::size_t i = 0; i < size; ++i) {
        double place = double(i) * speed, part = place - std::floor(place);
        const Frame &a = from[std::size_t(place)], &b = from[std::size_t(place) + 1];
        to[i] = {std::int16_t(a.left + part * (b.left - a.left)), std::int16_t(a.right + part * (b.right - a.right))};
    }
    Mix_Chunk* shifted = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(to), Uint32(size * sizeof(Frame)));
    // The chunk only points to the samples and does not own them. It goes first, since freeing it
    // also halts a channel that still plays it.
    return {shifted, [to](Mix_Chunk* chunk) {
                Mix_FreeChunk(chunk);
                SDL_free(to);
            }};
}

double Mixer::LengthOf(const Clip& clip) {
    int rate = 0, channels = 0;
    Mix_QuerySpec(&rate, nullptr, &channels);
    // Bytes by bytes a second: at 44100 Hz in stereo, 176400 bytes last one second.
    return double(clip->alen) / (rate * channels * int(sizeof(std::int16_t)));
}

int Mixer::Play(const Clip& clip, float volume, bool loops) {
    // The first free channel is taken. Without a device `playing` is empty, so the count is 0 and
    // the result -1.
    int channel = 0, count = int(playing.size());
    while (channel < count && IsPlaying(channel)) ++channel;
    if (channel == count) return -1;
    SetVolume(channel, volume);
    playing[std::size_t(channel)] = clip;
    return Mix_PlayChannel(channel, clip.get(), loops ? -1 : 0);
}

void Mixer::SetVolume(int channel, float volume) { Mix_Volume(channel, int(std::lround(volume * MIX_MAX_VOLUME))); }
// The channel counts as playing until the 50 ms are over, so Play does not take it before.
void Mixer::Stop(int channel) { Mix_FadeOutChannel(channel, 50); }
bool Mixer::IsPlaying(int channel) const { return Mix_Playing(channel) != 0; }

// ---- Music ----

void Mixer::PlayMusic(const std::filesystem::path& file) {
    nextMusic = file;
    // Step begins the next music when the fade is over. Going back to a piece that is already
    // fading does not stop the fade: Step then starts it from the beginning.
    if (music != nextMusic) Mix_FadeOutMusic(fadeTime);
}

void Mixer::SetMusicVolume(float volume) { Mix_VolumeMusic(int(std::lround(volume * MIX_MAX_VOLUME))); }

bool Mixer::IsMusicEnding() const { return Mix_FadingMusic() == MIX_FADING_OUT; }

void Mixer::Step() {
    for (std::size_t channel = 0; channel < playing.size(); ++channel)
        if (playing[channel] && !IsPlaying(int(channel))) playing[channel] = nullptr;
    // Music that fades out still counts as playing, so the next has to wait for its end.
    if (Mix_PlayingMusic() || (music.empty() && nextMusic.empty())) return;
    music = nextMusic;
    Mix_FreeMusic(std::exchange(stream, nullptr));
    if (music.empty()) return;
    stream = Mix_LoadMUS(music.c_str());
    if (stream && Mix_FadeInMusic(stream, -1, fadeTime) == 0) return;
    Log(LogLevel::Error, fmt::format("{} cannot be played: {}", music.string(), SDL_GetError()));
    // Keeps a broken file from being tried in every frame: the next Step takes over the empty
    // name, and after that there is nothing to do.
    nextMusic.clear();
}
