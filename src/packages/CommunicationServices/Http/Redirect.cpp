/*
 * Judges a redirect and rewrites the request for its next hop, or returns nothing where it must
 * not be followed.
 */
#include "Redirect.h"

#include "Url.h"

static bool MayReceiveBody(const HttpRequest& request, const Url& from, const Url& to) {
    bool isOwn = to.host == from.host || (!request.OwnDomain.empty() && to.IsWithin(request.OwnDomain));
    return isOwn && to.scheme == "https";
}

std::optional<HttpRequest> FollowRedirect(HttpRequest request, int status, const std::string& location) try {
    constexpr int seeOther = 303;  // "it is done, and the result lies there"
    if (status != 301 && status != 302 && status != seeOther && status != 307 && status != 308) return std::nullopt;
    Url from(request.Url), to(location);
    if (to.scheme != "https" && to.scheme != "http") return std::nullopt;

    // A POST goes on as a GET without its body; after a PUT, the check below refuses a 303.
    if (status == seeOther && request.Method == "POST") {
        request.Method = "GET";
        request.Body.clear();
        request.Headers.erase("Content-Type");
    }
    bool isRead =
        request.Body.empty() && (request.Method.empty() || request.Method == "GET" || request.Method == "HEAD");
    if (!isRead && (status == seeOther || !MayReceiveBody(request, from, to))) return std::nullopt;

    // Another port is another origin too: from 443 to 8443 on the same host, both headers are
    // dropped.
    if (from.scheme != to.scheme || from.host != to.host || from.port != to.port)
        for (const char* credentials : {"Authorization", "Cookie"}) request.Headers.erase(credentials);
    request.Url = location;
    return request;
} catch (const UrlError&) { return std::nullopt; }
