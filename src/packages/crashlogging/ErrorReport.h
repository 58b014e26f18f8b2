#pragma once
// The error that a report is made for.
struct ErrorReportData {
    std::string ExceptionMessage;
    std::string ExceptionStackTrace = {};
};

// A file that goes with a report.
struct ErrorReportAttachment {
    std::string Content, FileName;
    std::string ContentType = {};  // a text has none

    static ErrorReportAttachment AttachmentWithText(std::string text, std::string fileName) {
        return {std::move(text), std::move(fileName)};
    }
    static ErrorReportAttachment AttachmentWithBinary(std::string data, std::string fileName, std::string contentType) {
        return {std::move(data), std::move(fileName), std::move(contentType)};
    }
};

using ErrorReportAttachments = std::vector<ErrorReportAttachment>;
using ErrorReportProperties = std::map<std::string, std::string>;
