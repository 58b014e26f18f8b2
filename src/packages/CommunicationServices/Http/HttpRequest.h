#pragma once
struct IgnoreCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};
using HttpHeaders = std::map<std::string, std::string, IgnoreCase>;

// A text as logs may show it: without the values of tokens, secrets and passwords, wherever they stand in it (headers,
// JSON members, queries).
std::string MaskSecrets(std::string_view text);

struct HttpRequest {
    HttpHeaders Headers;
    std::string Body;
    std::string Method;
    std::vector<std::string> Middlewares;  // the names of those that prepared it
    std::string Url;
    // Without a byte that comes or goes; 0 is without end.  In all, an exchange may take 30, or the larger of these
    // two.
    unsigned TimeoutSeconds = 0, LongestSeconds = 0;
    std::string OwnDomain;        // a redirect may take the body to hosts below it; empty: to the same host only
    bool HasPrivateBody = false;  // what a player has typed about himself: no log shows it

    std::string_view LoggedBody() const { return HasPrivateBody ? "***" : std::string_view(Body); }
    std::string ToText() const;  // secrets are masked
};

// Completes a request while it is built.  What it throws refuses the request.
class IHttpMiddleware : public Tracked {
public:
    virtual std::string Name() const = 0;
    virtual void PrepareRequest(HttpRequest& request) = 0;
};
