#pragma once
#include "ErrorReport.h"
#include "FatalSignalHandler.h"
#include "ThrowSites.h"
#include "packages/FileManagement/FileSystem.h"

#include <mutex>

// Writes the reports of exceptions, tracked errors and fatal signals into numbered folders on this machine, and keeps
// the newest twenty.  It may be called from any thread.
class CrashReporter : public Tracked {
public:
    static constexpr std::size_t reportsKept = 20;
    static constexpr double repeatSeconds = 10;
    using AttachFiles = std::function<ErrorReportAttachments(const ErrorReportData&)>;

    // `attachFiles` is asked for the files of each report, on the reporting thread.
    CrashReporter(const std::string& folder, AttachFiles attachFiles);

    void SetMetadata(const std::string& key, const std::string& value);
    void SetFatalSignalAttachments(ErrorReportAttachments attachments);  // after a crash it is too late to ask

    // An exception that differs from a recent one only in its numbers is not reported again, until it has stayed away
    // for `repeatSeconds` of `realTime`.
    void ReportException(const std::string& message, std::exception_ptr error, double realTime);
    void ReportError(const std::string& message, const ErrorReportProperties& properties,
                     ErrorReportAttachments attachments);

    const std::string& Folder() const { return files.GetBasePath(); }
    std::vector<std::string> Reports() const;  // the names of their folders, oldest first: "0007-exception"

private:
    bool IsRepeat(std::string message, double realTime);
    void Write(const char* kind, const ErrorReportData& error, const ErrorReportProperties& properties,
               ErrorReportAttachments attachments);
    void DeleteOldReports();
    void PrepareForFatalSignal();

    const UnencryptedFileSystem files;
    const AttachFiles attachFiles;
    const ThrowSites throwSites;
    FatalSignalHandler signalHandler;

    std::mutex mutex;  // guards what follows, and the folder
    int nextNumber = 1;
    ErrorReportProperties metadata;
    ErrorReportAttachments fatalSignalAttachments;
    std::map<std::string, double> recentExceptions;  // when each was last seen
};
