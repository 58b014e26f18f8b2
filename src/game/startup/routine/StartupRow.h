#pragma once
#include "game/framework/application/LaunchErrorCodes.h"

// One row of the start-up's order: a step, or a group of rows.  Its launch code is recorded before anything else.
struct StartupRow {
    enum class Kind { Step, InOrder, Together, WaitFor, Frame };

    StartupRow(const char* name, LaunchErrorCodes code = LaunchErrorCodes::None)
        : name(name),
          label(name),
          code(code) {}
    StartupRow(LaunchErrorCodes code) : name(fmt::format("{}", code)), label(name), code(code) {}

    std::vector<std::string> StepNames() const;  // of this row and all in it, in order

    std::string name, label;  // the label is for the benchmark
    LaunchErrorCodes code;
    Kind kind = Kind::Step;
    bool isInBackground = false;
    std::vector<StartupRow> rows;
};

namespace StartupRows {
StartupRow InOrder(StartupRow group, std::vector<StartupRow> rows);
// Starts its rows one after another without waiting.  It ends when all have ended, with the first failure among them.
StartupRow Together(StartupRow group, std::vector<StartupRow> rows);
// The start-up goes on while this row runs.  Its failure is thrown by WaitFor, or logged when nobody waits for it.
StartupRow InBackground(StartupRow row);
StartupRow WaitFor(const char* backgroundRow, LaunchErrorCodes code);
StartupRow Frame();                      // lets the engine draw a frame
StartupRow Code(LaunchErrorCodes code);  // only records the code

// Initialisers are steps that the benchmark lists as "Init" or "Refresh" and a label.
StartupRow Init(const char* name, const std::string& label, LaunchErrorCodes code = LaunchErrorCodes::None);
StartupRow Refresh(const char* name, const std::string& label, LaunchErrorCodes code = LaunchErrorCodes::None);
}
