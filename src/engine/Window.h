#pragma once
// The window: what the player's hands do in it, and the pictures that it shows.
#include "Input.h"
#include "Painter.h"

class Window {
public:
    // Null where there is no screen or no OpenGL: the reason is logged, and the game goes on without pictures.
    static std::unique_ptr<Window> Open(const std::string& title, int width, int height);
    ~Window();

    // Brings `input`, as it was in the last frame, to this one.  What would undo something that this frame tells, as
    // the end of a very short tap, waits for the next.
    void Read(Input& input);

    void Show(const Painter& painter);
    std::shared_ptr<Texture> Photograph(const Painter& painter);  // draws without showing

    void ShowKeyboard(bool isShown);  // the one on a phone's screen
    void OpenAddress(const std::string& address);

private:
    struct State;
    explicit Window(std::unique_ptr<State> state);
    std::unique_ptr<State> state;
};
