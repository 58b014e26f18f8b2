/*
 * The buttons work on a log viewer that exists only while the console is switched on, so each of
 * them looks for it when pressed. What came of saving, and each failure, is written to the status
 * label. Failures also go to the log.
 */
#include "game/debug/log/DebugOutputViewer.h"
#include "game/debug/log/OnScreenConsoleUtils.h"
#include "game/debug/log/UtilityDebugLogCommands.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/FileManagement/FileSystem.h"

// Switches the log viewer on and off, and hands out what it has collected.
class DebugConsolePage : public DebugMenuPage {
    void OnPageOpened() override {
        AddButton("Toggle Console", [] { ToggleConsole(); });
        BeginRow();
        AddButton("Send Logs", [this] { Run("SendLogs", UtilityDebugLogCommands::SendTrackedLogs); });
        AddButton("Copy Logs", [this] { Run("CopyLogs", UtilityDebugLogCommands::CopyLogs); });
        AddButton("Save Logs", [this] { SaveLogs(); });
        status = AddLabel("The console collects the log while it is switched on, also when it is folded away.");
        AddHeading("Commands for its filter field");
        for (auto& command : UtilityDebugLogCommands::All())
            AddLabel(fmt::format("{}: {}", command.name, command.description));
    }

    static Ref<DebugOutputViewer> Viewer() { return Project().OnScreenConsoleUtils->OnScreenConsole(); }

    static void ToggleConsole() {
        Project().OnScreenConsoleUtils->ToggleOnScreenConsole();
        // A viewer found after the toggle means the console was just switched on, and the menu
        // makes way for it. After switching off, the menu stays open.
        if (Viewer()) CloseDebugMenu();
    }

    // Runs a command on the viewer, or reports under the given name that there is none. The viewer
    // is not kept from the page's opening, since the console may have been toggled since.
    void Run(const char* name, void (*command)(Ref<DebugOutputViewer>)) {
        if (Viewer()) return command(Viewer());
        Fail(fmt::format("[DebugConsolePage] Cannot do {} as the DebugOutputViewer does not have an instance", name));
    }

    void SaveLogs() {
        if (!Viewer())
            return Fail("[DebugConsolePage] Cannot Save Logs as the DebugOutputViewer does not have an instance");
        std::filesystem::path file = DebugFolders::Current().NewFileBesidePlayer("Log", ".txt");
        // The new file's path is split, because the file system is made for a folder and saves by
        // name within it.
        auto saved = UnencryptedFileSystem(file.parent_path()).SaveFile(file.filename(), Viewer()->WholeLog());
        if (!saved) return Fail("[DebugConsolePage] Cannot Save Logs as " + saved.error().ToText());
        status->text = "Saved to " + file.string();
    }

    void Fail(const std::string& message) {
        status->text = message;
        Log(LogLevel::Error, message);
    }

    // Set at each opening, after the buttons are added but before one can be pressed; Fail and
    // SaveLogs write to it unchecked.
    Ref<Label> status;
};
DEBUG_PAGE(DebugConsolePage);
