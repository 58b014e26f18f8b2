#pragma once
#include "CrashLogAttachment.h"
#include "CrashLoggingSettingsModel.h"
#include "SaveDataZip.h"
#include "packages/FileManagement/EncryptedFileSystem.h"
#include "packages/crashlogging/CrashLoggingService.h"
#include "packages/crashlogging/CrashReporter.h"

class Console;
class GameManagerService;
struct BuildData;

// Wires crash reporting into the game: every logged exception becomes a report in the folder beside the player's, with
// the breadcrumbs and, where allowed, the saves.  Any feature adds a breadcrumb with DebugManager::BreadcrumbLeft.
class CrashLoggingServiceIntegrator : public IService {
public:
    // Made first of all, so that a failure of the earliest steps is reported, under the id of the last login.
    CrashLoggingServiceIntegrator(const std::string& playerFolder, const BuildData& build, Console& console,
                                  const std::string& cachedPlayerId);
    ~CrashLoggingServiceIntegrator() override;
    static Ref<CrashLoggingServiceIntegrator> Instance() {
        return ServiceManager::Get<CrashLoggingServiceIntegrator>();
    }

    // Begins the breadcrumbs, and follows the client's player id where there is a client.
    void Integrate(Ref<GameManagerService> client, const EncryptedFileSystem& files);
    void OnRemoteSettingsUpdated(const CrashLoggingSettingsModel& settings) {
        allowSaveUpload = settings.allowSaveUpload;
    }

    // These two may be called from any thread.
    ErrorReportAttachments AttachReportFiles(const ErrorReportData& error);  // none before Integrate
    std::string MakeSaveDataZip() const { return ZipSaveData(*playerFiles); }

    CrashLoggingService& Service() { return crashLoggingService; }
    const CrashReporter& Reporter() const { return reporter; }

    // Otherwise only a failure to load a data store gets the saves.
    std::atomic<bool> ForceSendSaveGameInAttachment = false;

private:
    void OnExceptionLogged(const std::string& text, std::exception_ptr error);
    void OnIdChanged(const std::string& id);
    void AppendLog(const std::string& message);
    bool IncludesSaveData(const ErrorReportData& error) const;

    std::optional<EncryptedFileSystem> playerFiles;
    std::atomic<bool> isIntegrated = false, allowSaveUpload = true;
    CrashLogAttachment attachment;
    CrashReporter reporter;
    CrashLoggingService crashLoggingService;
};
