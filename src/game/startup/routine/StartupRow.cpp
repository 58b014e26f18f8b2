/*
 * Builds the tree of rows that describes the start-up's order, without running any of it. Each
 * builder takes a row by value, changes its kind, children, label or background flag and returns
 * it, so that calls can nest. StepNames later walks such a tree depth first and gathers the names
 * of its steps.
 */
#include "StartupRow.h"

std::vector<std::string> StartupRow::StepNames() const {
    // Only steps give a name. A group of step A and a wait yields just A.
    if (kind == Kind::Step) return {name};
    std::vector<std::string> names;
    for (const StartupRow& row : rows) std::ranges::move(row.StepNames(), std::back_inserter(names));
    return names;
}

namespace StartupRows {
// Whatever rows the given row had are replaced, by none if the caller passes none.
static StartupRow OfKind(StartupRow::Kind kind, StartupRow row, std::vector<StartupRow> rows = {}) {
    row.kind = kind;
    row.rows = std::move(rows);
    return row;
}

static StartupRow Labelled(StartupRow row, std::string label) {
    row.label = std::move(label);
    return row;
}

StartupRow InOrder(StartupRow group, std::vector<StartupRow> rows) {
    return OfKind(StartupRow::Kind::InOrder, std::move(group), std::move(rows));
}

StartupRow Together(StartupRow group, std::vector<StartupRow> rows) {
    return OfKind(StartupRow::Kind::Together, std::move(group), std::move(rows));
}

StartupRow InBackground(StartupRow row) {
    row.isInBackground = true;
    return row;
}

StartupRow WaitFor(const char* backgroundRow, LaunchErrorCodes code) {
    // The constructor has copied the name into the label, so the label is set afterwards. The name
    // stays that of the awaited row.
    return Labelled(OfKind(StartupRow::Kind::WaitFor, {backgroundRow, code}), fmt::format("{}", code));
}

StartupRow Frame() { return OfKind(StartupRow::Kind::Frame, "Frame"); }
StartupRow Code(LaunchErrorCodes code) { return InOrder(code, {}); }

StartupRow Init(const char* name, const std::string& label, LaunchErrorCodes code) {
    return Labelled({name, code}, "Init" + label);
}

StartupRow Refresh(const char* name, const std::string& label, LaunchErrorCodes code) {
    return Labelled({name, code}, "Refresh" + label);
}
}
