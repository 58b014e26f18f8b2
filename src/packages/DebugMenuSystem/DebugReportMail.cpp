#include "DebugReportMail.h"

#include "engine/Engine.h"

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

void OpenDebugReportMail(std::string_view subject, std::string_view body) {
    Engine::Current().OpenAddress(fmt::format("mailto:?subject={}&body={}", EscapeForWeb(subject), EscapeForWeb(body)));
}
