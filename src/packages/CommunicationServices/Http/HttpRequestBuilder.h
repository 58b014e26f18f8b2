/*
 * Declares a builder whose setters store a value and return the builder itself, so calls can be
 * chained until Build makes the request. The getters show what the builder holds, not what a
 * middleware changed in a finished request, except for the headers.
 */
#pragma once
#include "HttpRequest.h"

// Describes a request step by step.  It may be built any number of times; what middlewares write into the headers
// stays.
class HttpRequestBuilder {
public:
    // Of these six, one call per builder is expected, since each sets the method. Post, Put and
    // Patch also store the body.
    HttpRequestBuilder& Post(std::string value) { return SetMethod("POST", std::move(value)); }
    HttpRequestBuilder& Put(std::string value) { return SetMethod("PUT", std::move(value)); }
    HttpRequestBuilder& Patch(std::string value) { return SetMethod("PATCH", std::move(value)); }
    HttpRequestBuilder& Get() { return SetMethod("GET"); }
    HttpRequestBuilder& Delete() { return SetMethod("DELETE"); }
    HttpRequestBuilder& Head() { return SetMethod("HEAD"); }
    HttpRequestBuilder& AddHeader(const std::string& headerName, const std::string& headerContent);
    HttpRequestBuilder& AttachMiddleware(Ref<IHttpMiddleware> middleware);
    // Each call replaces both values, so leaving out `longest` sets it back to 0.
    HttpRequestBuilder& WithTimeoutSeconds(unsigned seconds, unsigned longest = 0);
    HttpRequestBuilder& WithUrl(std::string url);
    HttpRequestBuilder& WithOwnDomain(std::string domain);
    HttpRequestBuilder& WithPrivateBody(bool isPrivate = true);

    // Not const, because it takes over the headers of the finished request.
    HttpRequest Build();  // throws UrlError, and what a middleware throws

    unsigned TemplateTimeoutSeconds() const { return timeoutSeconds; }
    const std::string& Body() const { return body; }
    // After a Build these include what the middlewares added.
    const HttpHeaders& Headers() const { return headers; }

private:
    HttpRequestBuilder& SetMethod(std::string name);
    HttpRequestBuilder& SetMethod(std::string name, std::string value);

    std::string method, body;
    HttpHeaders headers;
    std::vector<Ref<IHttpMiddleware>> middlewares;
    unsigned timeoutSeconds = 0, longestSeconds = 0;
    std::string url, ownDomain;
    bool hasPrivateBody = false;
};
