/*
 * Keeps a table of named commands and runs the one whose name was typed, on the log of the viewer
 * passed in.
 */
#include "UtilityDebugLogCommands.h"

#include "DebugOutputViewer.h"
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"

namespace UtilityDebugLogCommands {
std::span<const Command> All() {
    // Static, because the returned span points into it after the call.
    static constexpr Command commands[] = {
        {"send_logs", "sends logs to specified email address using the default mail app", SendTrackedLogs},
        {"copylogs", "Copy all logs to clipboard", CopyLogs},
    };
    return commands;
}

bool Run(std::string_view name, Ref<DebugOutputViewer> console) {
    // The whole name must match, in the same case: "copylogs" runs, "CopyLogs" doesn't.
    auto command = std::ranges::find(All(), name, &Command::name);
    if (command == All().end()) return false;
    command->run(console);
    return true;
}

void SendTrackedLogs(Ref<DebugOutputViewer> console) {
    OpenDebugReportMail(fmt::format("{} Logs", ProductName),
                        console ? console->WholeLog() : "Missing logs due to static instance not being assigned.");
}

void CopyLogs(Ref<DebugOutputViewer> console) { Engine::Current().device.SetClipboard(console->WholeLog()); }
}
