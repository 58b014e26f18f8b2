/*
 * Translates a RouteDefinition into an HTTP request and keeps the definitions that are called by
 * key. The constructor stores only the login route; other keys have to be added before Get finds
 * them.
 */
#include "Routes.h"

#include "GMCAuthenticator.h"
#include "packages/CommunicationServices/Http/Url.h"

// Gives one header value, such as "a, b" for two types, and an empty text for none.
static std::string Joined(const std::vector<std::string>& mediaTypes) {
    std::string text;
    for (auto& type : mediaTypes) text += (text.empty() ? "" : ", ") + type;
    return text;
}

HttpRequestBuilder RouteDefinition::CreateHttpRequestBuilder(GMCAuthenticator& gmAuth) const {
    HttpRequestBuilder request;
    ::Url url(Url);
    request.WithUrl(url.WithoutQuery() + url.query)
        .WithTimeoutSeconds(TimeoutSeconds, LongestSeconds)
        .WithOwnDomain(gmAuth.BaseDomain())
        .WithPrivateBody(HasPrivateBody);
    request.AddHeader("Accept", Joined(AcceptHeader)).AddHeader("Content-Type", OutboundContentType);
    for (auto& [name, value] : Headers) request.AddHeader(name, value);
    // Body is passed on for POST, PUT and PATCH alone; with the other methods it is ignored.
    switch (Method) {
    case MethodType::GET: request.Get(); break;
    case MethodType::POST: request.Post(Body); break;
    case MethodType::PUT: request.Put(Body); break;
    case MethodType::DELETE: request.Delete(); break;
    case MethodType::HEAD: request.Head(); break;
    case MethodType::PATCH: request.Patch(Body); break;
    }
    // The builder receives addresses inside gmAuth, which must therefore outlive it. NoAuth
    // attaches nothing.
    if (Auth == AuthType::SessionAuth) request.AttachMiddleware(&gmAuth.SessionAuth);
    if (Auth == AuthType::NewSession) request.AttachMiddleware(&gmAuth.NewSessionAuth);
    return request;
}

Routes::Routes(std::string baseDomain) : baseDomain(std::move(baseDomain)) {
    Add({.Key = RouteKeys::Login,
         .Method = MethodType::POST,
         .Url = HttpDomain() + "/players/login",
         .AcceptHeader = {"application/vnd.vantrel.players.login.v1+json"}});
}

const RouteDefinition* Routes::Get(RouteKeys key) const {
    // The pointer leads into the map: a later Add under the same key overwrites what it shows, so
    // callers copy the route before changing it.
    auto found = routes.find(key);
    return found == routes.end() ? nullptr : &found->second;
}
