#pragma once
#include "Geometry.h"

#include <filesystem>

class Painter;
class Window;
struct Texture;

// What the game asks of the machine around it.  Without a window it touches nothing of the player's: the clipboard is
// then its own, and there is no documents folder until one is set.
class Device {
public:
    Device();
    ~Device();
    void Attach(Window& window);  // the window may end before the device does

    static std::string Model();  // as its maker calls it, or "unknown"
    // The languages that the user prefers, each with the country by whose habits he lives: "en-DE", "zh-TW".
    static std::vector<std::string> Locales();
    std::size_t TextureBytes() const;  // in the graphics card's memory

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    void KeepScreenOn(bool isOn);  // while the player thinks; else the machine's own setting holds

    // Links are outside input, and are handed on unchecked.
    void ActivateLink(const std::string& link);
    std::string startLink;             // the last one, for those who come too late to hear of it; mostly empty
    Event<std::string> linkActivated;  // one that arrives while the game runs

    // A desktop has no share sheet: the file is copied to `documents`, under a name that is free there.  Gives the
    // copy's path, for the caller to show, or the reason why there is none.  Afterwards the file may be deleted.
    Task<std::expected<std::filesystem::path, std::string>> ShareFile(std::filesystem::path file) const;
    std::filesystem::path documents;

private:
    friend class Engine;
    void ResizeWindow(Vec2 pixels);
    std::shared_ptr<Texture> Photograph(const Painter& painter, Vec2 pixels);

    Ref<Window> window;
    std::unique_ptr<Window> hiddenWindow;  // draws screenshots where there is no other
    std::string clipboard;
};
