#pragma once
#include "HttpResponse.h"
#include "packages/CommunicationServices/NetworkSettings.h"

#include <filesystem>

// A body on its way into a file.  The thread that receives it writes here what the main thread reads, and the reverse.
struct HttpDownload {
    const std::filesystem::path path;
    std::atomic<std::int64_t> receivedBytes = 0, expectedBytes = 0;  // 0 while unknown
    std::atomic<bool> isAborted = false;                             // set it to break off
};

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
    // The body goes straight into the file, whose folder exists; that of an error goes nowhere.  Only by TLS, also
    // after a redirect.  What a failure leaves in the file is the caller's to delete.
    Task<HttpResponse> Download(HttpRequest request, std::shared_ptr<HttpDownload> download);

    Event<const HttpReport&> OnLoggedRequest;  // every finished exchange, before its sender sees it

private:
    class Exchanges;
    std::unique_ptr<Exchanges> exchanges;
};
