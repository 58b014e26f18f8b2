/*
 * Connects the game's logs, exceptions and player id to the crash reporter. Exceptions are
 * reported from construction on, but reports get attachments only after Integrate, which also
 * takes over the breadcrumbs left until then. Breadcrumbs and changes of id update one attachment
 * text, which is handed to the reporter in advance for fatal signals. For other errors the
 * reporter calls back into AttachReportFiles, which may add the save data.
 */
#include "CrashLoggingServiceIntegrator.h"

#include "packages/CoreDebugLayer/Console.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/crashlogging/KavonDiagnosticsCrashLoggingProvider.h"
#include "packages/gamemanager/GameManagerService.h"

CrashLoggingServiceIntegrator::CrashLoggingServiceIntegrator(const std::string& playerFolder, const BuildData& build,
                                                             Console& console, const std::string& cachedPlayerId)
    : reporter(FileSystem::GetCanonicalPath(playerFolder) + ".reports",
               [this](const ErrorReportData& error) { return AttachReportFiles(error); }),
      crashLoggingService(std::make_unique<KavonDiagnosticsCrashLoggingProvider>(reporter, build)) {
    // The id remembered from before lets early reports name the player, until Integrate brings the
    // client's own.
    if (!cachedPlayerId.empty()) crashLoggingService.SetUserId(cachedPlayerId);
    console.exceptionLogged.Add(this, &CrashLoggingServiceIntegrator::OnExceptionLogged);
}

// The hook captures this object and would otherwise be called after its end. It is left alone if
// Integrate never set it.
CrashLoggingServiceIntegrator::~CrashLoggingServiceIntegrator() {
    if (isIntegrated) DebugManager::InstOnBreadcrumbLeft = nullptr;
}

void CrashLoggingServiceIntegrator::Integrate(Ref<GameManagerService> client, const EncryptedFileSystem& files) {
    playerFiles = files;
    isIntegrated = true;
    DebugManager::InstOnBreadcrumbLeft = [this](const std::string& text) { AppendLog(text); };
    // The exchange empties the waiting list as it is read, so each early breadcrumb is taken over
    // once.
    for (const std::string& text : std::exchange(DebugManager::unsentBreadcrumbs, {})) AppendLog(text);
    if (!client) return;
    client->OnIdChanged.Add(this, &CrashLoggingServiceIntegrator::OnIdChanged);
    // The event tells of later changes, so the present id is passed on by hand.
    OnIdChanged(client->Id());
}

void CrashLoggingServiceIntegrator::OnExceptionLogged(const std::string& text, std::exception_ptr error) {
    reporter.ReportException(text, error, MainLoop::Current().realTime);
}

// The fatal attachments are a finished text and not a link to the log, so they must be built again
// after each change, here and in AppendLog.
void CrashLoggingServiceIntegrator::OnIdChanged(const std::string& id) {
    crashLoggingService.SetUserId(id);
    attachment.SetPlayerId(id);
    reporter.SetFatalSignalAttachments({attachment.ToAttachment()});
}

void CrashLoggingServiceIntegrator::AppendLog(const std::string& message) {
    attachment.AppendLog(message);
    reporter.SetFatalSignalAttachments({attachment.ToAttachment()});
}

bool CrashLoggingServiceIntegrator::IncludesSaveData(const ErrorReportData& error) const {
    auto namesStoreLoading = [](const std::string& text) {  // by the keyword, or by the function in a stack
        return text.contains("DataStoreManager.RegisterStorage") || text.contains("DataStoreManager::Register");
    };
    // The permission comes first and can't be overruled. With it, the flag or a keyword in either
    // the message or the stack trace is enough.
    return allowSaveUpload
           && (ForceSendSaveGameInAttachment || namesStoreLoading(error.ExceptionMessage)
               || namesStoreLoading(error.ExceptionStackTrace));
}

// Before Integrate a report goes out with no attachments. If zipping fails, the failure is added
// to the log before the text is built, so the report still goes out and says why the save data
// isn't there.
ErrorReportAttachments CrashLoggingServiceIntegrator::AttachReportFiles(const ErrorReportData& error) {
    if (!isIntegrated) return {};
    if (!IncludesSaveData(error)) return {attachment.ToAttachment()};
    try {
        return {attachment.ToAttachment(), ErrorReportAttachment::AttachmentWithBinary(
                                               MakeSaveDataZip(), "SaveData.zip", "application/x-zip-compressed")};
    } catch (const std::exception& failure) {
        std::string message = fmt::format("Error trying to zip save game for App Center: {}", failure.what());
        Log(LogLevel::Error, message);
        AppendLog(message);
        return {attachment.ToAttachment()};
    }
}
