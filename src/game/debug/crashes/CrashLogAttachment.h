#pragma once
#include "packages/crashlogging/ErrorReport.h"

#include <deque>
#include <mutex>

// The text that goes with every crash report: the player's id, and the newest breadcrumbs with their local times.  It
// may be used from any thread.
class CrashLogAttachment {
public:
    static constexpr auto FileName = "CrashLogAttachment";
    static constexpr std::size_t linesKept = 3000;

    void SetPlayerId(const std::string& id);
    void AppendLog(const std::string& message);
    std::string ToString() const;
    ErrorReportAttachment ToAttachment() const {
        return ErrorReportAttachment::AttachmentWithText(ToString(), FileName);
    }

private:
    mutable std::mutex mutex;
    std::string playerId;
    std::deque<std::string> lines;
};
