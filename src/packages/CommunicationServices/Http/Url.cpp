/*
 * Splits an absolute address into its parts with curl's parser, after escaping spaces, control
 * characters and bytes beyond ASCII.
 */
#include "Url.h"

#include <curl/curl.h>

namespace {
struct Parser {
    CURLU* handle = curl_url();
    ~Parser() { curl_url_cleanup(handle); }

    std::string Get(CURLUPart part) const {
        char* text = nullptr;
        if (curl_url_get(handle, part, &text, 0) != CURLUE_OK) return "";
        std::string result = text;
        curl_free(text);
        return result;
    }
};
}

// Percent signs stay as they are, so that nothing is escaped twice: "a b%20c" becomes "a%20b%20c".
static std::string Escaped(const std::string& text) {
    std::string result;
    for (char c : text)
        if (c > ' ' && c < 0x7f)
            result += c;
        else
            result += fmt::format("%{:02X}", (unsigned char)c);
    return result;
}

Url::Url(const std::string& text) {
    Parser parser;
    // The flag admits schemes that curl itself may not be able to transfer; only the parts are
    // wanted here.
    auto error = curl_url_set(parser.handle, CURLUPART_URL, Escaped(text).c_str(), CURLU_NON_SUPPORT_SCHEME);
    if (error) throw UrlError("not an absolute address: \"" + text.substr(0, text.find('?')) + "\"");
    scheme = parser.Get(CURLUPART_SCHEME);
    for (char c : parser.Get(CURLUPART_HOST)) host += (char)std::tolower(c);
    path = parser.Get(CURLUPART_PATH);
    query = parser.Get(CURLUPART_QUERY);
    if (!query.empty()) query = "?" + query;
    std::string given = parser.Get(CURLUPART_PORT);
    port = !given.empty() ? std::stoi(given) : scheme == "https" || scheme == "wss" ? 443 : 80;
}

std::string Url::WithoutQuery() const { return scheme + "://" + host + path; }

// The dot keeps out mere endings: "xa.test" ends with "a.test" but is not within it.
bool Url::IsWithin(const std::string& domain) const { return host == domain || host.ends_with("." + domain); }
