#pragma once
// The window: what the player's hands do in it, and the pictures that it shows.
#include "Input.h"
#include "Painter.h"
#include "base/Event.h"

class Window : public Tracked {
public:
    // Smaller where the desktop has no room, larger on a dense screen.  Null where there is no screen or no OpenGL: the
    // reason is logged, and the game goes on without pictures.
    static std::unique_ptr<Window> Open(const std::string& title, int width, int height);
    static std::unique_ptr<Window> OpenHidden();  // only for photographs; it needs no display
    ~Window() override;

    // Brings `input`, as it was in the last frame, to this one.  What would undo something that this frame tells, as
    // the end of a very short tap, waits for the next.
    void Read(Input& input);

    void Show(const Painter& painter);  // the window appears with the first frame that isn't empty
    // Draws without showing, in the window's size or in any other.  Null where the driver can't.
    std::shared_ptr<Texture> Photograph(const Painter& painter, std::optional<Vec2> pixels = {});
    void Resize(Vec2 pixels);  // as far as the desktop allows
    void BringToFront();       // the same

    std::size_t TextureBytes() const;  // in the graphics card's memory

    void SetIcon(const Picture& icon);  // one of the baked pictures
    void ShowKeyboard(bool isShown);    // the one on a phone's screen
    void PlaceTextInput(Rect caret);    // in pixels of the screen
    void KeepScreenOn(bool isOn);       // though nobody touches it
    void OpenAddress(const std::string& address);
    Event<std::string> addressNotOpened;  // by any browser; Read tells it
    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

private:
    struct State;
    explicit Window(std::unique_ptr<State> state);
    void HearOfBrowsers();
    std::unique_ptr<State> state;
};
