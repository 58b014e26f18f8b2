#pragma once

struct ApplicationSettings;
class Console;
class DebugOutputViewer;

// Creates and removes the log viewer, and remembers on the device whether it is shown.
class OnScreenConsoleUtils : public Tracked {
public:
    OnScreenConsoleUtils(ApplicationSettings& settings, Console& console);

    Ref<DebugOutputViewer> OnScreenConsole() const { return debugOutputViewer; }  // empty while none is shown
    void SetOnScreenConsoleEnabled(bool enable);                                  // disabling drops its lines
    void ToggleOnScreenConsole();
    void RestoreOnScreenConsole();  // shows it if it was left on, and testers' tools are allowed

private:
    void TryCreateOnscreenConsole();
    void DestroyOnscreenConsole();

    ApplicationSettings& settings;
    Console& console;
    Ref<DebugOutputViewer> debugOutputViewer;
};
