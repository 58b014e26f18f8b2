/*
 * Adds buttons that provoke different kinds of failure, so that testers can see which reports
 * arrive. Two throw exceptions from the click handler, one quits with an error code, and the
 * others ask the crash service for a real crash of a given category.
 */
#include "CrashLoggingDebugPanel.h"

#include "CrashLoggingServiceIntegrator.h"
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugRows.h"

static std::string FormatMessage(const std::string& text) { return "[Crash reports] " + text; }

static void ThrowAnException() { throw std::runtime_error(FormatMessage("Exception forced from debug panel.")); }

// Gives IncludesSaveData two reasons to say yes, the flag and the keyword in the message. Neither
// helps if allowSaveUpload is off.
static void ThrowAnExceptionWithSaveGame() {
    CrashLoggingServiceIntegrator::Instance()->ForceSendSaveGameInAttachment = true;
    throw std::runtime_error(
        "Debug popup exception with save game by adding key word DataStoreManager.RegisterStorage");
}

void AddCrashLoggingDebugControls(DebugRows& rows) {
    rows.BeginRow();
    rows.AddButton(FormatMessage("Throw exception"), ThrowAnException)->MarkDangerous();
    rows.AddButton(FormatMessage("Throw exception with save game"), ThrowAnExceptionWithSaveGame)->MarkDangerous();
    rows.BeginGrid();
    rows.AddButton(FormatMessage("Quit with error"), [] { Engine::Current().Quit(-1); })->MarkDangerous();
    using enum ForcedCrashCategory;
    for (auto category : {FatalErrorCrash, AccessViolation, Abort, PureVirtualFunction})
        rows.AddButton(FormatMessage(fmt::format("Force {}", category)),
                       [category] { CrashLoggingService::ForceCrash(category); });
}
