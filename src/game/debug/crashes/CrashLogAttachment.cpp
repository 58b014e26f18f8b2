/*
 * Keeps the player's id and a bounded list of timestamped lines under one mutex, and joins them
 * into the text for a report.
 */
#include "CrashLogAttachment.h"

#include <fmt/chrono.h>

void CrashLogAttachment::SetPlayerId(const std::string& id) {
    std::lock_guard lock(mutex);
    playerId = id;
}

void CrashLogAttachment::AppendLog(const std::string& message) {
    std::tm now = fmt::gmtime(std::time_t(DateTime::WallClockNow().ToEpochSeconds()));
    std::string line = fmt::format("[{:%m/%d/%Y %H:%M:%S}] {}\n", now, message);
    // The line is formatted before the lock is taken, so other threads wait just for the
    // insertion.
    std::lock_guard lock(mutex);
    lines.push_back(std::move(line));
    // One line comes in per call, so dropping one is enough to keep the limit.
    if (lines.size() > linesKept) lines.pop_front();
}

std::string CrashLogAttachment::ToString() const {
    std::lock_guard lock(mutex);
    std::string text = "Player Id: " + playerId + "\n\n";
    for (const std::string& line : lines) text += line;
    return text;
}
