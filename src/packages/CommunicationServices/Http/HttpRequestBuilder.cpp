/*
 * Gathers the parts of a request in setters that can be chained, and puts them together in Build.
 * There the middlewares complete a copy, in the order they were attached, and only its headers
 * flow back. A later Build therefore starts with those headers, but without changes a middleware
 * made to the body or the address.
 */
#include "HttpRequestBuilder.h"

#include "Url.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.CommunicationServices.Http.HttpRequestBuilder");

HttpRequestBuilder& HttpRequestBuilder::SetMethod(std::string name) {
    // A second call counts as a duplicate even with the same name.
    if (!method.empty())
        debug.Fatal("Duplicate Method call, tried to make request " + name + ", when it is already " + method);
    method = std::move(name);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetMethod(std::string name, std::string value) {
    body = std::move(value);
    return SetMethod(std::move(name));
}

HttpRequestBuilder& HttpRequestBuilder::AddHeader(const std::string& headerName, const std::string& headerContent) {
    // Names are found without regard to case, so "accept" replaces the value of "Accept", and the
    // first spelling stays.
    auto found = headers.find(headerName);
    if (found != headers.end() && found->second != headerContent) {
        // MaskSecrets recognises a secret by the name before it, so the name is put in front and
        // cut off again with its ": ". For Authorization, "Bearer abc" is shown as "Bearer ***".
        auto shown = [&](auto& value) { return MaskSecrets(headerName + ": " + value).substr(headerName.size() + 2); };
        debug.Warn("Header " + headerName + " has been overwritten\nOld Value: " + shown(found->second)
                   + "\nNew Value: " + shown(headerContent));
    }
    if (!headerName.empty() && !headerContent.empty()) headers[headerName] = headerContent;
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::AttachMiddleware(Ref<IHttpMiddleware> middleware) {
    if (middleware && std::ranges::find(middlewares, middleware) == middlewares.end())
        middlewares.push_back(middleware);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::WithTimeoutSeconds(unsigned seconds, unsigned longest) {
    timeoutSeconds = seconds;
    longestSeconds = longest;
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::WithUrl(std::string text) {
    url = std::move(text);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::WithOwnDomain(std::string domain) {
    ownDomain = std::move(domain);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::WithPrivateBody(bool isPrivate) {
    hasPrivateBody = isPrivate;
    return *this;
}

HttpRequest HttpRequestBuilder::Build() {
    HttpRequest request{headers, body, method, {}, url, timeoutSeconds, longestSeconds, ownDomain, hasPrivateBody};
    // Constructed only for its check, which throws on a malformed address. An empty one passes.
    if (!url.empty()) (void)Url(url);
    for (auto& middleware : middlewares) {
        request.Middlewares.push_back(middleware->Name());
        middleware->PrepareRequest(request);
    }
    // Not reached when a middleware throws, so the builder then keeps its former headers.
    headers = request.Headers;
    return request;
}
