#pragma once
// One running game's platform: it owns the frame and the scene objects.  Everything else of the platform that the game
// reaches from everywhere is a member here.  It can be ended and created anew in the same process.
#include "Device.h"
#include "Input.h"
#include "Pictures.h"
#include "Preferences.h"
#include "Resources.h"
#include "Scene.h"
#include "Scenes.h"
#include "Sounds.h"
#include "Text.h"
#include "Touches.h"
#include "Words.h"

struct NamedTextStyle;
struct ScreenFile;

class Engine {
public:
    struct Folders {
        std::filesystem::path data = "data";  // what ships
        std::filesystem::path art = {};       // baked pictures and sounds; none: names are drawn, and all is silent
        std::filesystem::path player = {};    // what the device keeps; none: nothing is kept
    };
    explicit Engine(const Folders& folders);
    Engine() : Engine(Folders()) {}
    ~Engine();
    static Engine& Current();
    void Shutdown();  // destroys all objects and ends all waits, so that services can be destroyed before the engine

    // One frame, in the window, in tests and in bots alike:
    //   1. the touches of `input` reach the scene     4. animators
    //   2. first frames, then updates                 5. late updates, layout, end-of-frame waits
    //   3. posted work, tasks and routines            6. destruction of what was marked
    void Step(float seconds = 1 / 60.0f);
    void Draw(Painter& painter);

    Input input;
    bool isMultiTouch = true;          // else only the first finger counts
    std::vector<std::string> locales;  // that the player's device prefers: "de-AT", "zh-Hant-TW"
    bool isHD = true;                  // else pictures are half as sharp and need a quarter of the memory
    std::optional<Filter> filter;      // through which all is seen, for testers
    int frameRate = 0;                 // most frames a second in the window; 0: as many as the screen shows
    bool hasWindow = false;
    void Quit(int exitCode = 0);  // after this frame
    void Restart();               // quits, and asks main() for a new game in the same window
    bool restarts = false;
    Event<> willQuit;  // once, at the end of the frame in which the game or the player has asked to quit
    bool OpenAddress(const std::string& address);  // in the player's browser or mail program; refuses all others
    Event<std::string> addressOpened;
    Event<bool> keyboardWanted;  // a text entry has got the focus, or lost it
    Event<Rect> caretMoved;      // in pixels of the screen; a list of letters to choose from opens beside it
    int exitCode = 0;
    void SetScreen(Vec2 pixels);            // the canvas is 1920 high and at least 1080 wide
    Vec2 ToCanvas(Vec2 onScreen) const;     // from pixels of the screen
    Ref<SceneObject> HitAt(Vec2 onCanvas);  // the topmost object that covers the point
    void SetWindowSize(Vec2 pixels);        // without a window: that of the screen that is pretended
    // What would be shown now, in `scale` times the screen's pixels; also without a window.  Null without OpenGL.
    std::shared_ptr<Texture> Screenshot(int scale = 1);

    // Lays a pack's folder over what ships, or takes it back.  Its screens, pictures, sounds and other files are found
    // like shipped ones from then on.  Images and labels follow at once; screens that are open stay as they were made,
    // and the tables of sounds and fonts are read only once.  The same folder again changes nothing.
    void Mount(const std::filesystem::path& folder);
    void Unmount(const std::filesystem::path& folder);

    struct LoadedCounts {  // inactive objects and their components included
        int textures = 0, audioClips = 0, screenFiles = 0, sceneObjects = 0, components = 0;
        std::size_t heapBytes = 0;
    };
    LoadedCounts CountLoaded() const;

    MainLoop loop;
    Device device;
    Resources resources;
    std::map<std::string, std::shared_ptr<ScreenFile>> screenFiles;
    Scenes scenes;
    Pictures pictures;
    TextShaper texts;
    Words words;
    Sounds sounds{resources};
    Preferences preferences;
    const NamedTextStyle& TextStyleOf(const std::string& name);
    float delta = 0, realDelta = 0;  // of this frame, with and without `loop.timeScale`
    int frame = 0;
    SceneObject& Root() { return *root; }

private:
    friend Component;
    friend SceneObject;
    struct Shown {  // an object on its way to the screen
        SceneObject* object;
        Transform transform;
        float alpha;
        bool isEnd;  // its children have been drawn
    };
    using Layers = std::map<int, std::vector<Shown>>;
    void Start(Component& component);
    void StartNew();
    void Call(unsigned char step, void (Component::*function)(float));
    static void Collect(SceneObject& object, const Transform& above, float alpha, int order, Layers& layers);
    void Bury();
    void AnnounceQuit();
    void ForgetCachedFiles();

    Touches touches;
    std::vector<Ref<Component>> starting, updating;  // in order of creation
    std::vector<SceneObject*> destroyed;
    std::uint64_t created = 0;
    bool isLaidOut = true, isQuitAnnounced = false;
    std::map<std::string, NamedTextStyle> textStyles;
    float screenScale = 1;  // canvas pixels of one screen pixel
    SceneObject* root = nullptr;
};
