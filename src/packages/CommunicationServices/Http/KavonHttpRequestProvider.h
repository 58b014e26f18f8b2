#pragma once
#include "HttpResponse.h"
#include "packages/CommunicationServices/NetworkSettings.h"

class IHttpRequestProvider {
public:
    virtual ~IHttpRequestProvider() = default;
    virtual Task<HttpResponse> SendRequest(HttpRequest request) = 0;  // failures of the network are values too
};

// The game's one road to HTTP.  Any number of exchanges run at once, on a thread of their own; each answer is seen in
// the next frame.  Destroying the provider breaks off what is under way.
class KavonHttpRequestProvider : public IHttpRequestProvider, public Tracked {
public:
    explicit KavonHttpRequestProvider(NetworkSettings settings = {});
    ~KavonHttpRequestProvider() override;
    Task<HttpResponse> SendRequest(HttpRequest request) override;

    Event<const HttpReport&> OnLoggedRequest;  // every finished exchange, before its sender sees it

private:
    class Exchanges;
    std::unique_ptr<Exchanges> exchanges;
};
