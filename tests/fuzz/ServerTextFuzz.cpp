// Texts that servers send outside of JSON: addresses, dates, queries, and all that is masked before it is logged.
#include "packages/CommunicationServices/Http/HttpDate.h"
#include "packages/CommunicationServices/Http/HttpRequest.h"
#include "packages/CommunicationServices/Http/Url.h"
#include "packages/gamemanager/UrlEncoder.h"

#include <cstdlib>

static void Must(bool holds) {
    if (!holds) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    std::string text(data, size);
    std::string masked = MaskSecrets(text);
    Must(MaskSecrets(masked) == masked);
    Must(MaskSecrets("{\"token\":\"abcdef\"}" + text).starts_with("{\"token\":\"***\"}"));
    (void)ParseHttpDate(text);
    try {
        (void)UrlDecode(text);
        Url url(text);
        Must(!url.host.empty() && (url.path + url.query).find_first_of("\r\n ") == std::string::npos);
    } catch (const DataError&) {
    } catch (const UrlError&) {}
    return 0;
}
