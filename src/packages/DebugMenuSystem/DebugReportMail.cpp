/*
 * Writes a report as a mailto address and, where that address cannot be opened, turns it back into
 * a text file. Both directions rely on the same prefix and body marker, so these constants and the
 * two escaping functions must change together.
 */
#include "DebugReportMail.h"

#include "DebugFolders.h"
#include "engine/Engine.h"
#include "packages/FileManagement/FileSystem.h"

std::string EscapeForWeb(std::string_view text) {
    std::string escaped;
    for (char c : text) {
        bool isAlphanumeric = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
        if (isAlphanumeric || std::string_view("-._~").contains(c))
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return escaped;
}

static std::string UnescapeFromWeb(std::string_view escaped) {
    std::string text;
    for (std::size_t i = 0; i < escaped.size(); ++i)
        if (escaped[i] == '%')
            text += char(std::stoi(std::string(escaped.substr(i + 1, 2)), nullptr, 16)), i += 2;
        else
            text += escaped[i];
    return text;
}

static constexpr std::string_view reportAddress = "mailto:?subject=", bodyParameter = "&body=";

void OpenDebugReportMail(std::string_view subject, std::string_view body) {
    Engine::Current().OpenAddress(
        fmt::format("{}{}{}{}", reportAddress, EscapeForWeb(subject), bodyParameter, EscapeForWeb(body)));
}

std::string SaveUnsentReport(const std::string& address) {
    // The first match is the real marker, since escaping turns any "&" and "=" in the subject into
    // "%26" and "%3D".
    const std::size_t body = address.find(bodyParameter);
    if (!address.starts_with(reportAddress) || body == std::string::npos) return address;
    const std::filesystem::path file = DebugFolders::Current().NewFileBesidePlayer("Report", ".txt");
    auto saved = UnencryptedFileSystem(file.parent_path())
                     .SaveFile(file.filename(), UnescapeFromWeb(address.substr(body + bodyParameter.size())));
    return saved ? file.string() : saved.error().ToText();
}
