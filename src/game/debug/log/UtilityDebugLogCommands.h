#pragma once

class DebugOutputViewer;

// What a tester can do with the log that the viewer has collected.
namespace UtilityDebugLogCommands {
struct Command {
    std::string_view name, description;
    void (*run)(Ref<DebugOutputViewer> console);
};
std::span<const Command> All();
bool Run(std::string_view name, Ref<DebugOutputViewer> console);  // false: there is no such command

void SendTrackedLogs(Ref<DebugOutputViewer> console);
void CopyLogs(Ref<DebugOutputViewer> console);
}
