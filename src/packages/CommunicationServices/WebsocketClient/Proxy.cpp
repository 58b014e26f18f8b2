/*
 * Picks the proxy for an address from the environment, stripped of its scheme and trailing
 * slashes, unless the exception list covers the address.
 */
#include "Proxy.h"

#include "packages/CommunicationServices/Http/Url.h"

static std::string FirstSet(std::initializer_list<const char*> variables) {
    // A variable that is set but empty counts as unset, so the search goes on to the next name.
    for (const char* variable : variables)
        if (const char* value = std::getenv(variable); value && *value) return value;
    return "";
}

static bool IsReachedDirectly(const Url& url) {
    // Spaces separate entries too, so "a.com, b.com" comes to hold two commas in a row; an empty
    // entry matches nothing.
    const std::string exceptions = ToLower(Replaced(FirstSet({"no_proxy", "NO_PROXY"}), " ", ","));
    return std::ranges::any_of(Split(exceptions, ","), [&](std::string domain) {
        if (domain.starts_with('.')) domain.erase(0, 1);
        return domain == "*" || (!domain.empty() && url.IsWithin(domain));
    });
}

std::string ProxyFor(const Url& url) {
    std::string proxy = FirstSet({"https_proxy", "HTTPS_PROXY", "all_proxy", "ALL_PROXY"});
    if (proxy.starts_with("http://")) proxy.erase(0, 7);
    while (proxy.ends_with('/')) proxy.pop_back();
    const bool isUnknownKind = proxy.contains("://");  // such as SOCKS, which only HTTP can use
    return isUnknownKind || IsReachedDirectly(url) ? "" : proxy;
}
