/*
 * Opens the game's window through SDL, has a Renderer draw Painters into it with OpenGL, and turns
 * SDL's events into the Input of a frame. Open builds a State, which owns the window, the OpenGL
 * context and the renderer; Show, Photograph and Read all work on it. Read must run once a frame:
 * it ages the touches, clears what lasts one frame, and keeps back an event that would hide an
 * earlier one. A lost context is replaced in place, and without a renderer the drawing methods
 * quietly do nothing. SDL counts in window points from the upper left, the game in pixels from the
 * lower left, so positions are converted on the way.
 */
#include "Window.h"

#include "Renderer.h"
#include "SlowMotion.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <fstream>
#include <spawn.h>
#include <sys/wait.h>

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
using IgnoreLeaks = __lsan::ScopedDisabler;  // drivers keep what they allocate with a context and its shaders
#else
// Marked so that the otherwise idle variables of this type bring no warning where there is no leak
// checker.
struct [[maybe_unused]] IgnoreLeaks {};
#endif

struct Window::State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    // The window is created hidden, and Show reveals it with the first picture that has something
    // in it.
    bool hasAppeared = false;
    std::unique_ptr<Renderer> renderer;  // none: the context was lost for good
    SlowMotion slowMotion;
    std::vector<std::optional<SDL_FingerID>> fingers;  // by the number that the game sees
    std::optional<SDL_Event> next;                     // waits for the next frame
    std::string composed;                              // see Input
    std::map<pid_t, std::string> openedAddresses;      // by the process that hands each to a browser

    ~State();
    bool Create(const std::string& title, int width, int height);
    bool StartDrawing();
    void StopDrawing();
    void MakeCurrent();
    void Draw(const Painter& painter, Vec2 pixels);

    Vec2 Pixels() const;
    Vec2 FromMouse(int x, int y) const;
    bool Take(const SDL_Event& event, Input& input);
    bool TakeFinger(Input& input, int finger, TouchPhase phase, Vec2 position);
    int NumberOf(SDL_FingerID finger);
};

// As on some remote desktops.
static void DoWithoutGLX() { SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1"); }
// Changes the environment of the whole process, so it stays in force for later windows too.
static void DoWithoutGraphicsCard() { setenv("LIBGL_ALWAYS_SOFTWARE", "1", true); }

Window::Window(std::unique_ptr<State> state) : state(std::move(state)) {}
// Defined here because the unique_ptr can only delete a State whose definition is known.
Window::~Window() = default;

// Tries up to three ways to get OpenGL, each added to the ones before: as it is, then without GLX,
// then in software. Returns null if all fail, and the game goes on without a window.
std::unique_ptr<Window> Window::Open(const std::string& title, int width, int height) {
    IgnoreLeaks ignore;
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // else the whole desktop loses its effects
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    // Long compositions then come as SDL_TEXTEDITING_EXT, whose text Take has to free.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // Else SDL would send each touch a second time as a mouse event, and Take would count it as
    // another finger.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The back button then arrives as the key SDLK_AC_BACK, which KeyOf turns into Key::Back.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // but for KeepScreenOn
    std::string reason;
    for (void (*takeNextWay)() : {+[] {}, &DoWithoutGLX, &DoWithoutGraphicsCard}) {
        takeNextWay();
        // A new State for each way: the failed one closes its window and its share of SDL's video
        // at the end of the round, so that the next way starts afresh.
        auto state = std::make_unique<State>();
        const bool hasScreen = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
        if (hasScreen && state->Create(title, width, height) && state->StartDrawing())
            return std::unique_ptr<Window>(new Window(std::move(state)));
        // Taken before the failed State is destroyed, as its calls to SDL could replace the error.
        // Only the last way's reason reaches the log.
        reason = fmt::format("{}{}", hasScreen ? "OpenGL 3.3 is missing: " : "", SDL_GetError());
        // The other ways only change how OpenGL is found, which does not help where there is no
        // screen.
        if (!hasScreen) break;
    }
    Log(LogLevel::Error, "the game runs without a window: " + reason);
    return nullptr;
}

std::unique_ptr<Window> Window::OpenHidden() {
    // SDL reads this hint when its video starts, so it is set just for this call and a later Open
    // gets the usual driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    auto window = Open("", 16, 16);  // which appears with its first frame, and so never
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    return window;
}

// In the middle of the desktop's free part, with its title bar.  The window takes the same part of the height on every
// screen, also on a dense one that the desktop does not scale.
static SDL_Rect PlaceOnDesktop(int width, int height) {
    constexpr int titleBar = 60, usualHeight = 1080;
    SDL_Rect screen, free;
    const bool isSeen = SDL_GetCurrentVideoDriver() != std::string_view("offscreen");
    if (!isSeen || SDL_GetDisplayBounds(0, &screen) != 0 || SDL_GetDisplayUsableBounds(0, &free) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    // Never below 1 at this point: a screen 2160 pixels high asks for 2, one of 768 for 1. The
    // shorter side counts, so that a screen turned upright gives the same.
    const float wanted = std::max(1.0f, float(std::min(screen.w, screen.h)) / usualHeight);
    // The free space may push the scale below 1. With 540 x 960 wanted on a 3840 x 2160 screen
    // whose free part is 2100 high, the limits are 2, 7.1 and 2.125, so the window becomes 1080 x
    // 1920.
    const float scale =
        std::min({wanted, float(free.w) / float(width), float(std::max(free.h - titleBar, 1)) / float(height)});
    width = int(scale * float(width)), height = int(scale * float(height));
    return {free.x + (free.w - width) / 2, free.y + (free.h - height) / 2, width, height};
}

// OpenGL 3.3, or what phones have.
bool Window::State::Create(const std::string& title, int width, int height) {
    struct {
        int profile, major, minor;
    } versions[] = {{SDL_GL_CONTEXT_PROFILE_CORE, 3, 3}, {SDL_GL_CONTEXT_PROFILE_ES, 3, 0}};
    const SDL_Rect place = PlaceOnDesktop(width, height);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);  // else nobody tells
    for (auto version : versions) {
        // SDL chooses the window's pixel format by these attributes, so they come before the
        // window, and each version gets a window of its own.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, version.profile);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, version.major);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, version.minor);
        // A least value; SDL would otherwise ask for 16 bits.
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        window =
            SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
        if (window && (context = SDL_GL_CreateContext(window))) return true;
        if (window) SDL_DestroyWindow(window);
        // Else the destructor would destroy the same window again after the last version fails.
        window = nullptr;
    }
    return false;
}

// Serves both the first start, where Create has already made the context, and the return after a
// loss, where StopDrawing has cleared it. If it fails, the renderer stays null.
bool Window::State::StartDrawing() {
    IgnoreLeaks ignore;
    if (!context) context = SDL_GL_CreateContext(window);
    if (!context) return false;
    // Waits for the screen's refresh at each swap. It belongs to the current context, so every new
    // one needs it again.
    SDL_GL_SetSwapInterval(1);
    return Guard("starting to draw", [&] { renderer = std::make_unique<Renderer>(); });
}

// A process may have a hidden window beside the shown one.
void Window::State::MakeCurrent() {
    if (context && SDL_GL_GetCurrentContext() != context) SDL_GL_MakeCurrent(window, context);
}

// The renderer goes first, while its context is current, because OpenGL objects can only be
// deleted there. May be called again when nothing is left.
void Window::State::StopDrawing() {
    MakeCurrent();
    renderer = nullptr;
    if (context) SDL_GL_DeleteContext(context);
    context = nullptr;
}

Window::State::~State() {
    StopDrawing();
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// At least 1 x 1, since callers divide by the width and make images of this size.
Vec2 Window::State::Pixels() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(std::max(width, 1)), float(std::max(height, 1))};
}

void Window::State::Draw(const Painter& painter, Vec2 pixels) {
    IgnoreLeaks ignore;
    renderer->Draw(painter, int(pixels.x), int(pixels.y));
}

// Does nothing without a renderer, nor as long as an unseen window would have only an empty
// picture to show.
void Window::Show(const Painter& painter) {
    if (!state->renderer || (!state->hasAppeared && painter.shapes.empty())) return;
    state->MakeCurrent();
    const Vec2 pixels = state->Pixels();
    // The second argument is pixels per unit of the canvas: 540 pixels for a canvas 1080 wide give
    // 0.5.
    state->Draw(state->slowMotion.Hold(painter, pixels.x / painter.Canvas().width), pixels);
    // Shown after drawing and just before the swap, so that the window does not stand empty while
    // its first picture is made.
    if (!std::exchange(state->hasAppeared, true)) SDL_ShowWindow(state->window);
    SDL_GL_SwapWindow(state->window);
    // Reported because Create asked for reset notification. This frame's picture is gone; the next
    // Show draws with the new renderer. If there is none, later calls return at the top, so the
    // error is logged once.
    if (glGetError() != GL_CONTEXT_LOST) return;
    state->StopDrawing();
    if (!state->StartDrawing())
        Log(LogLevel::Error, fmt::format("no more pictures, because OpenGL was lost: {}", SDL_GetError()));
}

std::size_t Window::TextureBytes() const { return state->renderer ? state->renderer->TextureBytes() : 0; }

namespace {
// While it lives, it is drawn to and read from in place of the window.
struct OffscreenTarget {
    GLuint frame = 0, buffer = 0;

    // Leaves its frame buffer bound, so what is drawn and read next goes there.
    explicit OffscreenTarget(Vec2 pixels) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, GLsizei(pixels.x), GLsizei(pixels.y));
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffer);
    }
    // Binds the window's own frame buffer again before deleting this one.
    ~OffscreenTarget() {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glDeleteFramebuffers(1, &frame);
        glDeleteRenderbuffers(1, &buffer);
    }
    // Asks about the bound frame buffer, so it has to be called while this one still is.
    bool IsUsable() const { return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE; }
};
}

// Draws without slow motion and without a swap, so the player does not see it. With a size it uses
// a target of its own, else the window's back buffer. Null if there is no renderer or no target of
// that size.
std::shared_ptr<Texture> Window::Photograph(const Painter& painter, std::optional<Vec2> pixels) {
    if (!state->renderer) return nullptr;
    state->MakeCurrent();
    // Lives to the end of the method, as glReadPixels must still find it bound.
    std::optional<OffscreenTarget> target;
    if (pixels && !target.emplace(*pixels).IsUsable()) return nullptr;
    Vec2 size = pixels.value_or(state->Pixels());
    state->Draw(painter, size);
    auto photo = std::make_shared<Texture>();
    photo->width = int(size.x), photo->height = int(size.y);
    auto width = std::size_t(photo->width), height = std::size_t(photo->height);
    photo->pixels.resize(width * height);
    glReadPixels(0, 0, photo->width, photo->height, GL_RGBA, GL_UNSIGNED_BYTE, photo->pixels.data());
    // From OpenGL's byte order to ARGB, by swapping red and blue and making every pixel opaque:
    // 0x80302010 becomes 0xFF102030.
    for (std::uint32_t& pixel : photo->pixels)
        pixel = 0xFF000000 | (pixel & 255) << 16 | (pixel & 0xFF00) | (pixel >> 16 & 255);
    // Swaps rows from both ends towards the middle: of 5 rows, 0 changes with 4 and 1 with 3,
    // while 2 stays.
    for (std::size_t y = 0; y < height / 2; ++y)  // it comes upside down
        std::swap_ranges(&photo->pixels[y * width], &photo->pixels[(y + 1) * width],
                         &photo->pixels[(height - 1 - y) * width]);
    return photo;
}

void Window::Resize(Vec2 pixels) {
    int width = 1;
    SDL_GetWindowSize(state->window, &width, nullptr);
    // If 500 points are 1000 pixels wide, a wish for 800 pixels becomes 400 points.
    Vec2 points = pixels * (float(width) / state->Pixels().x);  // fewer than pixels on a dense screen
    // A maximised or minimised window goes back to its normal state first, so that the new size
    // applies to that.
    SDL_RestoreWindow(state->window);
    SDL_SetWindowSize(state->window, int(points.x), int(points.y));
}

void Window::BringToFront() { SDL_RaiseWindow(state->window); }

std::string Window::Clipboard() const {
    // SDL hands over the memory, which has to go back through SDL_free.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Window::SetClipboard(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0) Log(LogLevel::Warn, fmt::format("no clipboard: {}", SDL_GetError()));
}

void Window::OpenAddress(const std::string& address) {
    // SDL would do the same, but reports success before it is known.
    std::string program = "xdg-open", word = address;
    // The call wants writable words and a null at the end, hence the copies. No shell splits them,
    // so the address arrives as one argument.
    char* words[] = {program.data(), word.data(), nullptr};
    pid_t process = 0;
    // Does not wait for the process: only a failed start is raised here, a later failure by
    // HearOfBrowsers.
    if (posix_spawnp(&process, words[0], nullptr, nullptr, words, environ) == 0)
        state->openedAddresses[process] = address;
    else
        addressNotOpened.Raise(address);
}

// Collects the helper processes that have ended, which also keeps them from lingering as zombies.
// Only an exit code other than 0 is raised as a failure; a process ended by a signal is just
// forgotten.
void Window::HearOfBrowsers() {
    std::vector<std::string> notOpened;
    std::erase_if(state->openedAddresses, [&](const auto& opened) {
        int status = 0;
        // 0 means that it still runs, so it is asked again next time.
        if (waitpid(opened.first, &status, WNOHANG) == 0) return false;
        if (WIFEXITED(status) && WEXITSTATUS(status) != 0) notOpened.push_back(opened.second);
        return true;
    });
    // Raised after the map is done with, since a listener that calls OpenAddress would change it
    // in the middle of erase_if.
    for (const std::string& address : notOpened) addressNotOpened.Raise(address);
}

void Window::SetIcon(const Picture& icon) {
    if (!icon.texture) return;
    const Texture& page = *icon.texture;
    // The file is read as bare pixels of 4 bytes, without a header, and must hold the whole page.
    std::vector<std::uint32_t> pixels(std::size_t(page.width) * std::size_t(page.height));
    std::ifstream file(page.file, std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(pixels.data()), std::streamsize(pixels.size() * 4)))
        return Log(LogLevel::Warn, "the window has no icon: " + page.file + " cannot be read");
    // The place in the page is kept as a fraction: 0.25 of a page 2048 wide is column 512.
    // Rounding makes up for inexact floats.
    long left = std::lround(icon.uv.x * float(page.width)), top = std::lround(icon.uv.y * float(page.height));
    // Copies nothing: it points into the page, whose full width is the step from row to row. So
    // the pixels must outlive the surface; SDL keeps its own copy of the icon.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data() + top * page.width + left, int(icon.size.x), int(icon.size.y),
                                           32, page.width * 4, SDL_PIXELFORMAT_ARGB8888);
    if (surface) SDL_SetWindowIcon(state->window, surface);
    SDL_FreeSurface(surface);
}

void Window::ShowKeyboard(bool isShown) {
    if (isShown) {
        SDL_StartTextInput();
        // Flushing only drops what is already in SDL's queue, so the waiting events are fetched
        // first.
        SDL_PumpEvents();  // some input methods still send what they were composing before
        SDL_FlushEvent(SDL_TEXTINPUT);
    } else {
        state->composed.clear();  // the text entry has taken it
        SDL_ClearComposition();
        SDL_StopTextInput();
    }
}

void Window::PlaceTextInput(Rect caret) {
    int width = 1;
    SDL_GetWindowSize(state->window, &width, nullptr);
    const Vec2 pixels = state->Pixels();
    const float scale = float(width) / pixels.x;
    // SDL wants the upper edge measured from the top: in a window 2000 pixels high at scale 0.5, a
    // caret whose top is at 140 lies at (2000 - 140) * 0.5 = 930.
    const SDL_Rect place = {int(caret.x * scale), int((pixels.y - caret.Max().y) * scale), int(caret.width * scale),
                            int(caret.height * scale)};
    SDL_SetTextInputRect(&place);
}

void Window::KeepScreenOn(bool isOn) { isOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void Window::Read(Input& input) {
    HearOfBrowsers();
    // The game has had one frame to see that these ended. This comes before new events, so that a
    // finger or button can begin anew.
    std::erase_if(input.touches, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
    // From here on, any other phase means that something happened in this frame, which TakeFinger
    // relies on.
    for (Touch& touch : input.touches) touch.phase = TouchPhase::Stationary;
    input.keys.clear();
    input.typed.clear();
    input.shortcuts.clear();
    input.wheel = 0;
    input.screen = state->Pixels();
    constexpr float leastDpi = 96;  // on a large television, a hand that slips a little would drag
    // Stays 0 if SDL does not know, and then input.dpi keeps its former value.
    float dpi = 0;
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(state->window), &dpi, nullptr, nullptr);
    if (dpi > 0) input.dpi = std::max(dpi, leastDpi);

    SDL_Event event;
    while (state->next || SDL_PollEvent(&event)) {
        // The event kept from the last frame goes before all that are still in the queue.
        if (state->next) event = *std::exchange(state->next, std::nullopt);
        if (!state->Take(event, input)) {
            // Reading stops here, so that no later event overtakes this one.
            state->next = event;
            break;
        }
    }
    input.composed = state->composed;
}

Vec2 Window::State::FromMouse(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    Vec2 pixels = Pixels();
    // In a window of 500 x 400 points with 1000 x 800 pixels, the mouse at (100, 50) is at (200,
    // 700).
    return {float(x) * pixels.x / float(width), pixels.y - float(y) * pixels.y / float(height)};
}

static Key KeyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_BACKSPACE:
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    default: return Key::None;
    }
}

static void TakeKey(const SDL_KeyboardEvent& event, bool isComposing, Input& input) {
    SDL_Keycode code = event.keysym.sym;
    // Before the return below, so that letting go of Shift is noticed too.
    input.isShiftHeld = event.keysym.mod & KMOD_SHIFT;
    if (event.type == SDL_KEYUP || isComposing) return;  // else Enter would send what it only completes
    // While a key is held, only those after Enter in the order of Key repeat; a held Enter counts
    // once.
    if (Key key = KeyOf(code); key != Key::None && (!event.repeat || key > Key::Enter)) input.keys.push_back(key);
    // Some systems report AltGr, which types letters, as Ctrl with Alt.
    bool isShortcut = event.keysym.mod & (KMOD_CTRL | KMOD_GUI) && !(event.keysym.mod & KMOD_ALT);
    // SDL's codes for letters are their lower-case characters, so Ctrl+C adds "c". Tab needs no
    // Ctrl.
    if ((isShortcut && code >= SDLK_a && code <= SDLK_z) || code == SDLK_TAB) input.shortcuts += char(code);
}

// False: it waits for the next frame.
bool Window::State::Take(const SDL_Event& event, Input& input) {
    switch (event.type) {
    case SDL_APP_TERMINATING:
    case SDL_QUIT: input.quits = true; break;
    case SDL_APP_DIDENTERBACKGROUND: input.isPaused = true; break;
    case SDL_APP_WILLENTERFOREGROUND: input.isPaused = false; break;
    // The old context has lost its contents, so both it and the renderer are made anew.
    case SDL_RENDER_DEVICE_RESET:
        StopDrawing();
        StartDrawing();
        break;
    case SDL_TEXTINPUT:
        // A text entry takes a frame's letters before its keys: it would delete this one, or end its line behind it.
        if (!input.keys.empty()) return false;
        input.typed += event.text.text;
        // The finished text replaces what was being composed, and keys count again.
        composed.clear();
        break;
    case SDL_TEXTEDITING: composed = event.edit.text; break;
    case SDL_TEXTEDITING_EXT:
        composed = event.editExt.text;
        // Unlike the short form, this text is allocated by SDL for the receiver.
        SDL_free(event.editExt.text);
        break;
    case SDL_MOUSEWHEEL: input.wheel += event.wheel.preciseY; break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: TakeKey(event.key, !composed.empty(), input); break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_MINIMIZED: input.isPaused = true; break;
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED: input.isPaused = false; break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: input.isFocused = true; break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            input.isFocused = false;
            // The button may be let go where this window does not hear of it, and the touch would
            // then stay held.
            for (Touch& touch : input.touches) touch.phase = TouchPhase::Canceled;
            break;
        }
        break;
    case SDL_MOUSEMOTION:
        input.mouse = FromMouse(event.motion.x, event.motion.y);
        // Each mouse button is a finger of its own, and a motion moves all that are held;
        // TakeFinger passes over the others.
        for (int button = 0; button < 3; ++button)
            if (!TakeFinger(input, Touch::mouse - button, TouchPhase::Moved, input.mouse)) return false;
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        static constexpr int buttons[] = {0, 0, 2, 1};  // from 1: left, middle, right
        // Further buttons, from 4 on, are ignored and would lie outside the table.
        if (event.button.button >= std::size(buttons)) break;
        input.mouse = FromMouse(event.button.x, event.button.y);
        return TakeFinger(input, Touch::mouse - buttons[event.button.button],
                          event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended, input.mouse);
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                           : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                        : TouchPhase::Moved;
        // SDL gives fingers as parts of the window, 0 to 1 from the top, so y is turned round
        // before it is scaled to pixels.
        Vec2 place = {event.tfinger.x, 1 - event.tfinger.y};
        int finger = NumberOf(event.tfinger.fingerId);
        if (!TakeFinger(input, finger, phase, place * Pixels())) return false;
        // Freed only once the end was taken. If it has to wait, the finger keeps its number and
        // NumberOf finds it again next frame.
        if (phase == TouchPhase::Ended) fingers[std::size_t(finger)] = std::nullopt;
        break;
    }
    }
    return true;
}

// Gives the lowest free number, so the numbers stay small: if fingers 0 and 1 are down and 0
// lifts, the next one becomes 0 while 1 keeps its own. The list grows only when every number is in
// use.
int Window::State::NumberOf(SDL_FingerID finger) {
    auto found = std::ranges::find(fingers, std::optional(finger));
    if (found == fingers.end()) found = std::ranges::find(fingers, std::optional<SDL_FingerID>());
    if (found == fingers.end()) found = fingers.insert(fingers.end(), finger);
    *found = finger;
    return int(found - fingers.begin());
}

// Sees to it that the game gets each Began for a whole frame. False means that the event must wait
// for the next one.
bool Window::State::TakeFinger(Input& input, int finger, TouchPhase phase, Vec2 position) {
    auto touch = std::ranges::find(input.touches, finger, &Touch::finger);
    bool isKnown = touch != input.touches.end();
    if (phase == TouchPhase::Began) {
        if (!isKnown) input.touches.push_back({finger, phase, position});
        // A finger still listed has to leave first: after a quick double tap, the second Began
        // waits until Read has removed the ended touch.
        return !isKnown;
    }
    // Taken but without effect: a mouse moved with no button down, or a touch that is already
    // over.
    if (!isKnown || touch->phase >= TouchPhase::Ended) return true;
    // For a tap that begins and ends between two frames, this frame shows Began and the next one
    // Ended.
    if (touch->phase == TouchPhase::Began) return false;
    // Later events of a frame replace earlier ones, so a Moved followed by Ended leaves Ended with
    // the last position.
    touch->phase = phase;
    touch->position = position;
    return true;
}
