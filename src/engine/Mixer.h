#pragma once
// The device that sounds come out of.  It plays many short ones at once, and one piece of music.  Volumes are 0 to 1.
#include <filesystem>

struct Mix_Chunk;
struct _Mix_Music;
union SDL_Event;

class Mixer {
public:
    Mixer() = default;  // without a device it is silent, and without files too
    Mixer(const Mixer&) = delete;
    ~Mixer() { Close(); }
    void Open();           // beside the game: a sound server may take its time, or never answer
    bool HasJustOpened();  // asked in each frame: true once for each device
    void Close();          // what was read for it may sound wrong on the next device
    bool IsOpening() const { return bool(opening); }
    bool IsOpen() const { return isOpen; }
    bool WasTakenAway() const { return isGone; }  // by the end of the sound server: nothing is heard any more

    // A sound in memory, in the form that the device wants.
    using Clip = std::shared_ptr<Mix_Chunk>;
    static Clip Read(const std::filesystem::path& file);  // null: it cannot be read
    static Clip Shift(const Clip& clip, int semitones);   // as a tape that runs faster
    static double LengthOf(const Clip& clip);             // in seconds

    // Plays it on a channel; -1 when there are too many already.
    int Play(const Clip& clip, float volume, bool loops);
    void SetVolume(int channel, float volume);
    void Stop(int channel);
    bool IsPlaying(int channel) const;

    // Fades what is played, then begins.  The same music goes on.  Without a file there is none.
    void PlayMusic(const std::filesystem::path& file);
    void SetMusicVolume(float volume);
    bool IsMusicEnding() const;  // it fades, and the next one has not begun
    void Step();

private:
    static int OnEvent(void* mixer, SDL_Event* event);

    std::vector<Clip> playing;  // by channel: a sound may be given up while it is heard
    std::filesystem::path music, nextMusic;
    _Mix_Music* stream = nullptr;
    enum class Opening { UnderWay, Succeeded, Failed, Unwanted };
    std::shared_ptr<std::atomic<Opening>> opening;
    bool isOpen = false;
    std::atomic<bool> isGone = false;
};
