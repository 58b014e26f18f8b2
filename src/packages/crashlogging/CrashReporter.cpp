/*
 * Turns exceptions and errors into folders of files at once, and keeps a report for a fatal signal
 * ready in advance. Both kinds of call end in Write, which adds the metadata and takes the next
 * number. The signal report holds finished copies of its texts and paths, so whatever changes the
 * metadata, the signal's attachments or the next number must call PrepareForFatalSignal again,
 * with the mutex held once the object is shared.
 */
#include "CrashReporter.h"

static constexpr auto messageFile = "message.txt", stackFile = "stack.txt", metadataFile = "metadata.json";

static std::string ReportName(int number, const std::string& kind) { return fmt::format("{:04}-{}", number, kind); }

// 0 for a folder that somebody else has put among the reports.
static int NumberOfReport(const std::string& name) {
    // A dash within the first nine characters leaves at most eight digits, which fit an int.
    // Building the name again then rejects near misses: "7-error" gives 7, but "0007-error" is a
    // different name, so the result is 0.
    int number = name.find('-') < 9 ? std::atoi(name.c_str()) : 0;
    for (const char* kind : {"exception", "error", "signal"})
        if (name == ReportName(number, kind)) return number;
    return 0;
}

static std::string MetadataText(const ErrorReportProperties& metadata) { return PrintJson(ToJson(metadata), true); }

CrashReporter::CrashReporter(const std::string& folder, AttachFiles attachFiles)
    : files(folder),
      attachFiles(std::move(attachFiles)) {
    if (auto reports = Reports(); !reports.empty()) nextNumber = NumberOfReport(reports.back()) + 1;
    DeleteOldReports();  // a fatal signal could not
    PrepareForFatalSignal();
}

void CrashReporter::SetMetadata(const std::string& key, const std::string& value) {
    std::lock_guard lock(mutex);
    metadata[key] = value;
    PrepareForFatalSignal();
}

void CrashReporter::SetFatalSignalAttachments(ErrorReportAttachments attachments) {
    std::lock_guard lock(mutex);
    fatalSignalAttachments = std::move(attachments);
    PrepareForFatalSignal();
}

void CrashReporter::ReportException(const std::string& message, std::exception_ptr error, double realTime) {
    if (!IsRepeat(message, realTime)) Write("exception", {message, throwSites.Of(error).ToText()}, {}, {});
}

void CrashReporter::ReportError(const std::string& message, const ErrorReportProperties& properties,
                                ErrorReportAttachments attachments) {
    Write("error", {message, StackTrace::OfThisThread().ToText()}, properties, std::move(attachments));
}

std::vector<std::string> CrashReporter::Reports() const {
    std::vector<std::string> names;
    for (const std::string& path : files.GetDirectoriesInDirectory("").value_or(std::vector<std::string>()))
        if (std::string name = FileSystem::GetFileNameFromPath(path); NumberOfReport(name) > 0) names.push_back(name);
    // Sorted by number, since as text "10000-error" would come before "9999-error".
    std::ranges::sort(names, {}, NumberOfReport);
    return names;
}

bool CrashReporter::IsRepeat(std::string message, double realTime) {
    std::erase_if(message, [](unsigned char c) { return std::isdigit(c); });
    std::lock_guard lock(mutex);
    std::erase_if(recentExceptions, [&](const auto& seen) { return realTime - seen.second > repeatSeconds; });
    // A repeat also renews the time. With the same message at 0, 8 and 16 seconds only the first
    // is reported; at 27 the entry is 11 seconds old, has been erased, and the message counts as
    // new.
    return !recentExceptions.insert_or_assign(std::move(message), realTime).second;
}

void CrashReporter::Write(const char* kind, const ErrorReportData& error, const ErrorReportProperties& properties,
                          ErrorReportAttachments attachments) {
    // Asked before the lock is taken, so the callback may itself call SetMetadata without a
    // deadlock.
    for (auto& attachment : attachFiles(error)) attachments.push_back(std::move(attachment));

    std::lock_guard lock(mutex);
    ErrorReportProperties allMetadata = properties;
    // insert keeps keys that exist, so a property of this report wins over metadata of the same
    // name.
    allMetadata.insert(metadata.begin(), metadata.end());
    attachments.insert(attachments.begin(), {{error.ExceptionMessage + "\n", messageFile},
                                             {error.ExceptionStackTrace, stackFile},
                                             {MetadataText(allMetadata), metadataFile}});
    std::string name = ReportName(nextNumber++, kind);
    // The signal report moves on before any file is written. If this report is number 7, a crash
    // during the writing goes to "0008-signal" and leaves this folder alone.
    PrepareForFatalSignal();
    for (const ErrorReportAttachment& file : attachments)
        if (auto saved = files.SaveFile(name + "/" + file.FileName, file.Content); !saved)
            return Log(LogLevel::Error, "A crash report can't be written: " + saved.error().ToText());
    DeleteOldReports();
}

void CrashReporter::DeleteOldReports() {
    auto reports = Reports();
    // The sum avoids an unsigned subtraction that would wrap below twenty reports. With 22
    // reports, indexes 0 and 1 go; with 5, none.
    for (std::size_t i = 0; i + reportsKept < reports.size(); ++i) (void)files.DeleteDirectory(reports[i]);
}

void CrashReporter::PrepareForFatalSignal() {
    std::string folder = files.GetPath(ReportName(nextNumber, "signal")) + "/";
    // The parent folder comes first, because mkdir makes one level at a time.
    FatalSignalHandler::PreparedReport report = {.folders = {Folder(), folder},
                                                 .messagePath = folder + messageFile,
                                                 .stackPath = folder + stackFile,
                                                 .files = {{folder + metadataFile, MetadataText(metadata)}}};
    for (const auto& attachment : fatalSignalAttachments)
        report.files.push_back({folder + attachment.FileName, attachment.Content});
    signalHandler.Prepare(std::move(report));
}
