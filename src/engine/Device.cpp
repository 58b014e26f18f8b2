/*
 * Connects the game to the desktop through GLib, the file system and a Window that may be absent.
 * Until Attach is called, the clipboard is a plain string, window requests do nothing, and
 * screenshots come from a hidden window. ShareFile does its copying on a worker.
 */
#include "Device.h"

#include "Window.h"

#include <fstream>
#include <glib.h>

namespace fs = std::filesystem;

Device::Device() = default;
Device::~Device() = default;

void Device::Attach(Window& shown) {
    window = &shown;
    const char* chosen = g_get_user_special_dir(G_USER_DIRECTORY_DOCUMENTS);
    // A folder that was set earlier is kept. GLib gives null when the desktop names no such
    // folder.
    if (documents.empty()) documents = chosen ? fs::path(chosen) : fs::path(g_get_home_dir()) / "Documents";
}

void Device::ActivateLink(const std::string& link) {
    // Stored before the event, so a listener that reads startLink finds the new link.
    startLink = link;
    linkActivated.Raise(link);
}

// "de_AT.UTF-8@euro" is German in Austria.
static std::vector<std::string> LanguageAndCountry(const char* locale) {
    const std::string name = locale ? locale : "";
    return Split(name.substr(0, name.find_first_of(".@")), "_");
}

// Spanish and Chinese are written differently in some countries.  All others leave the country to the desktop's own.
std::vector<std::string> Device::Locales() {
    const char* everything = std::getenv("LC_ALL");
    // A non-empty LC_ALL overrides LANG, as is usual for locales.
    const auto own = LanguageAndCountry(everything && *everything ? everything : std::getenv("LANG"));
    std::vector<std::string> locales;
    for (const char* const* name = g_get_language_names(); *name; ++name) {
        const auto parts = LanguageAndCountry(*name);
        if (parts[0] == "C" || parts[0] == "POSIX") continue;
        const bool isWrittenByCountry = parts.size() > 1 && (parts[0] == "es" || parts[0] == "zh");
        // With LANG=de_AT, "en" becomes "en-AT" while "zh_TW" stays "zh-TW". "de_AT.UTF-8" and
        // "de_AT" both give "de-AT", so the list can hold repeats.
        const auto& countryOf = isWrittenByCountry || own.size() < 2 ? parts : own;
        locales.push_back(parts[0] + (countryOf.size() > 1 ? "-" + countryOf[1] : ""));
    }
    return locales;
}

std::size_t Device::TextureBytes() const { return window ? window->TextureBytes() : 0; }

// Other programs can put any bytes there, so they are made valid on reading as well as on writing.
std::string Device::Clipboard() const { return window ? ValidUtf8(window->Clipboard()) : clipboard; }

void Device::SetClipboard(const std::string& text) {
    clipboard = ValidUtf8(text);
    if (window) window->SetClipboard(clipboard);
}

void Device::KeepScreenOn(bool isOn) {
    if (window) window->KeepScreenOn(isOn);
}

static std::expected<fs::path, std::string> CopyUnderFreeName(const fs::path& file, const fs::path& folder) {
    if (folder.empty()) return std::unexpected("there is no documents folder");
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) return std::unexpected(error.message());
    for (int number = 1;; ++number) {
        std::string suffix = number == 1 ? "" : fmt::format(" ({})", number);
        fs::path copy = folder / (file.stem().string() + suffix + file.extension().string());
        // The link itself is looked at, not its target, so a dangling link also counts as a taken
        // name. The second try for "a.png" is "a (2).png".
        if (fs::exists(fs::symlink_status(copy, error))) continue;
        if (fs::copy_file(file, copy, error)) return copy;
        // The name can be taken between the test above and the copy; then the next number is
        // tried. Any other error ends the search.
        if (error != std::errc::file_exists) return std::unexpected(error.message());
    }
}

Task<std::expected<fs::path, std::string>> Device::ShareFile(fs::path file) const {
    // File and folder are copied into the task, so it does not depend on this device while it
    // runs.
    return RunOnWorker([file, folder = documents] { return CopyUnderFreeName(file, folder); });
}

void Device::ResizeWindow(Vec2 pixels) {
    if (window) window->Resize(pixels);
}

std::shared_ptr<Texture> Device::Photograph(const Painter& painter, Vec2 pixels) {
    // Opened at the first screenshot without a window and kept for later ones. If that fails, the
    // result is null.
    if (!window && !hiddenWindow) hiddenWindow = Window::OpenHidden();
    Window* drawing = window ? window.Get() : hiddenWindow.get();
    return drawing ? drawing->Photograph(painter, pixels) : nullptr;
}

std::string Device::Model() {
    std::string name;
    // If the file cannot be read, the name stays empty and becomes "unknown".
    std::getline(std::ifstream("/sys/class/dmi/id/product_name"), name);
    return name.empty() ? "unknown" : name;
}
