#include "KavonHttpRequestProvider.h"

#include "Redirect.h"
#include "RequestClock.h"
#include "Url.h"
#include "base/BackgroundWork.h"
#include "packages/CommunicationServices/UserAgent.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <csignal>
#include <fstream>
#include <mutex>
#include <thread>

#include <curl/curl.h>
#include <linux/tcp.h>
#include <netinet/in.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.CommunicationServices.Http.HttpRequest");

static constexpr int mostRedirects = 10;

namespace {
struct List {  // of texts, as curl takes them
    curl_slist* first = nullptr;

    List() = default;
    List(const List&) = delete;
    ~List() { Clear(); }
    void Clear() { curl_slist_free_all(std::exchange(first, nullptr)); }
    void Add(const std::string& text) { first = curl_slist_append(first, text.c_str()); }
};

struct Exchange {  // belongs to the thread of the exchanges until it is done
    HttpReport report;
    std::atomic<bool> isDone = false;
    std::optional<BackgroundWork> work{std::in_place};
    void End() {
        isDone = true;
        work.reset();
    }

    HttpRequest request;  // the one under way: the report's, or what redirects made of it
    int redirects = 0;
    double start = 0, lastProgress = 0;  // by the clock of requests
    std::uint64_t bytes = 0;             // that had come and gone by then
    std::size_t mostBytes = 0;
    std::shared_ptr<HttpDownload> download;  // null: the body stays in memory
    std::ofstream file;
    CURL* handle = nullptr;
    List headers;
    std::vector<curl_socket_t> sockets;  // that were opened for it; once it is connected, the one that it uses
    char error[CURL_ERROR_SIZE] = "";
    ~Exchange() { curl_easy_cleanup(handle); }

    // On a poor line, an answer may take long, and yet be on its way.
    bool IsLate() {
        const std::uint64_t before = std::exchange(bytes, CountBytes());
        if (bytes != before) lastProgress = RequestClock::Now();
        const double pause = request.TimeoutSeconds, longest = std::max({pause, double(request.LongestSeconds), 30.0});
        return pause > 0 && RequestClock::Now() >= std::min(lastProgress + pause, start + longest);
    }
    // The system knows of each byte.  The library hears of an answer only when up to 16 kB of it can be decrypted.
    std::uint64_t CountBytes() const {
        std::uint64_t count = 0;
        for (curl_socket_t socket : sockets) {
            tcp_info info = {};
            socklen_t size = sizeof info;
            getsockopt(socket, IPPROTO_TCP, TCP_INFO, &info, &size);
            count += info.tcpi_bytes_received + info.tcpi_bytes_acked;
        }
        return count;
    }
};
}

class KavonHttpRequestProvider::Exchanges {
public:
    explicit Exchanges(NetworkSettings given);
    ~Exchanges();
    std::shared_ptr<Exchange> Start(HttpRequest request, std::shared_ptr<HttpDownload> download = nullptr);

private:
    void Run(std::stop_token stop);
    void TakeAdded();
    void Begin(const std::shared_ptr<Exchange>& exchange);
    void Prepare(Exchange& exchange);
    bool Redirect(const std::shared_ptr<Exchange>& exchange, int status);
    void Finish(CURL* handle, CURLcode result);
    int EndLateAndAborted();  // returns the milliseconds until it has to look again

    NetworkSettings settings;
    List hosts;
    std::string hostNames;  // no proxy would find these
    CURLM* multi;
    std::mutex mutex;
    std::vector<std::shared_ptr<Exchange>> added;
    std::map<CURL*, std::shared_ptr<Exchange>> running;  // the thread's own
    std::jthread thread;
};

KavonHttpRequestProvider::Exchanges::Exchanges(NetworkSettings given) : settings(std::move(given)) {
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (isReady != CURLE_OK) throw std::runtime_error("the HTTP library does not start");
    std::signal(SIGPIPE, SIG_IGN);  // a server that hangs up is an answer, not an end
    for (auto& [host, place] : settings.hosts) {
        hosts.Add(host + "::" + place);
        hostNames += (hostNames.empty() ? "" : ",") + host;
    }
    multi = curl_multi_init();
    thread = std::jthread([this](std::stop_token stop) { Run(stop); });
}

KavonHttpRequestProvider::Exchanges::~Exchanges() {
    thread.request_stop();
    curl_multi_wakeup(multi);
    thread.join();
    for (auto& [handle, exchange] : running) {
        curl_multi_remove_handle(multi, handle);
        added.push_back(exchange);
    }
    for (auto& exchange : added) exchange->End();
    curl_multi_cleanup(multi);
}

std::shared_ptr<Exchange> KavonHttpRequestProvider::Exchanges::Start(HttpRequest request,
                                                                     std::shared_ptr<HttpDownload> download) {
    auto exchange = std::make_shared<Exchange>();
    exchange->download = std::move(download);
    exchange->report.Request = exchange->request = std::move(request);
    if (settings.offline) {
        exchange->report.Response.ErrorResultString = "ConnectionError: the game was started offline";
        exchange->End();
        return exchange;
    }
    {
        std::lock_guard lock(mutex);
        added.push_back(exchange);
    }
    curl_multi_wakeup(multi);
    return exchange;
}

void KavonHttpRequestProvider::Exchanges::Run(std::stop_token stop) {
    while (!stop.stop_requested()) {
        TakeAdded();
        int count;
        curl_multi_perform(multi, &count);
        while (CURLMsg* message = curl_multi_info_read(multi, &count))
            Finish(message->easy_handle, message->data.result);
        curl_multi_poll(multi, nullptr, 0, EndLateAndAborted(), nullptr);
    }
}

int KavonHttpRequestProvider::Exchanges::EndLateAndAborted() {
    std::vector<std::pair<CURL*, CURLcode>> ended;
    for (auto& [handle, exchange] : running)
        if (exchange->download && exchange->download->isAborted)
            ended.emplace_back(handle, CURLE_ABORTED_BY_CALLBACK);
        else if (exchange->IsLate())
            ended.emplace_back(handle, CURLE_OPERATION_TIMEDOUT);
    for (auto [handle, result] : ended) Finish(handle, result);
    return running.empty() ? 60'000 : 100;  // curl goes on to a server's next address only when it is called again
}

void KavonHttpRequestProvider::Exchanges::TakeAdded() {
    std::vector<std::shared_ptr<Exchange>> taken;
    {
        std::lock_guard lock(mutex);
        taken.swap(added);
    }
    for (auto& exchange : taken) {
        exchange->start = exchange->lastProgress = RequestClock::Now();
        Begin(exchange);
    }
}

void KavonHttpRequestProvider::Exchanges::Begin(const std::shared_ptr<Exchange>& exchange) {
    Prepare(*exchange);
    curl_multi_add_handle(multi, exchange->handle);
    running[exchange->handle] = exchange;
}

static std::size_t Receive(char* data, std::size_t, std::size_t size, void* context) {
    auto& exchange = *static_cast<Exchange*>(context);
    std::string& body = exchange.report.Response.Body;
    if (body.size() + size > exchange.mostBytes) return 0;
    body.append(data, size);
    return size;
}

static std::size_t ReceiveIntoFile(char* data, std::size_t, std::size_t size, void* context) {
    auto& exchange = *static_cast<Exchange*>(context);
    long status = 0;
    curl_off_t length = 0;
    curl_easy_getinfo(exchange.handle, CURLINFO_RESPONSE_CODE, &status);
    if (status != 200) return size;  // an error page
    curl_easy_getinfo(exchange.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    exchange.download->expectedBytes = std::max(length, curl_off_t(0));
    exchange.download->receivedBytes += std::int64_t(size);
    return exchange.file.write(data, std::streamsize(size)) ? size : 0;
}

// Many calls share a connection.  After a change of network nobody answers there any more, and all of them would go on
// to time out on it.
static void EndWhenUnanswered(curl_socket_t socket, unsigned milliseconds) {
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
}

// The first of a server's addresses may be dead, and there must be time left for the next one.
static int OnSocket(void* context, curl_socket_t socket, curlsocktype) {
    EndWhenUnanswered(socket, 3000);
    static_cast<Exchange*>(context)->sockets.push_back(socket);
    return CURL_SOCKOPT_OK;
}

static int PortOf(curl_socket_t socket) {
    sockaddr_in6 address = {};  // the port of an older address stands in the same place
    socklen_t size = sizeof address;
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin6_port);
}

// An exchange may use a connection that was opened for an earlier one.
static int OnConnected(void* context, char*, char*, int, int localPort) {
    static thread_local std::map<int, curl_socket_t> socketsByPort;
    auto& exchange = *static_cast<Exchange*>(context);
    for (curl_socket_t socket : exchange.sockets) {
        EndWhenUnanswered(socket, 5000);
        socketsByPort[PortOf(socket)] = socket;
    }
    exchange.sockets = {socketsByPort[localPort]};
    return CURL_PREREQFUNC_OK;
}

static void SetMethod(CURL* handle, const HttpRequest& request) {
    const std::string& method = request.Method;
    if (!request.Body.empty() || method == "POST" || method == "PUT" || method == "PATCH") {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, (curl_off_t)request.Body.size());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.Body.data());
    }
    if (method == "HEAD")
        curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
    else if (!method.empty() && method != "POST")
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, method.c_str());
}

static void PrepareFile(Exchange& exchange) {
    exchange.file = std::ofstream(exchange.download->path, std::ios::binary);
    curl_easy_setopt(exchange.handle, CURLOPT_PROTOCOLS_STR, "https");
    curl_easy_setopt(exchange.handle, CURLOPT_ACCEPT_ENCODING, nullptr);  // the length is to be that of the file
    curl_easy_setopt(exchange.handle, CURLOPT_WRITEFUNCTION, &ReceiveIntoFile);
}

void KavonHttpRequestProvider::Exchanges::Prepare(Exchange& exchange) {
    const HttpRequest& request = exchange.request;
    curl_easy_cleanup(exchange.handle);
    exchange.headers.Clear();
    CURL* handle = exchange.handle = curl_easy_init();
    exchange.mostBytes = settings.mostBytesOfAnswer;
    for (const char* unasked : {"Expect:", "Content-Type:"}) exchange.headers.Add(unasked);  // curl would add these
    for (auto& [name, value] : request.Headers)
        if ((name + value).find_first_of("\r\n") == std::string::npos)
            exchange.headers.Add(name + ": " + value);
        else
            debug.Warn("A line break in the header " + name + ": it is not sent");
    SetMethod(handle, request);
    curl_easy_setopt(handle, CURLOPT_URL, request.Url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, exchange.headers.first);
    curl_easy_setopt(handle, CURLOPT_USERAGENT, UserAgent::text.c_str());
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(handle, CURLOPT_CONNECT_TO, hosts.first);
    curl_easy_setopt(handle, CURLOPT_SOCKOPTFUNCTION, &OnSocket);
    curl_easy_setopt(handle, CURLOPT_SOCKOPTDATA, &exchange);
    curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, &OnConnected);
    curl_easy_setopt(handle, CURLOPT_PREREQDATA, &exchange);
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // does not wait for a name that is being looked up
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, exchange.error);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &exchange);
    if (exchange.download) PrepareFile(exchange);
    if (settings.caFile.empty())
        curl_easy_setopt(handle, CURLOPT_CAPATH, nullptr);  // with the system's bundle alone, it is read only once
    else  // in place of the bundle, which takes long to read; the system's folder still counts, and is read on demand
        curl_easy_setopt(handle, CURLOPT_CAINFO, settings.caFile.c_str());
    if (!hostNames.empty()) curl_easy_setopt(handle, CURLOPT_NOPROXY, hostNames.c_str());
}

static HttpHeaders HeadersOf(CURL* handle) {
    HttpHeaders headers;
    for (curl_header* header = nullptr; (header = curl_easy_nextheader(handle, CURLH_HEADER, -1, header));)
        if (auto [place, isNew] = headers.emplace(header->name, header->value); !isNew)
            place->second += std::string(",") + header->value;
    return headers;
}

static std::string ErrorText(const Exchange& exchange, CURLcode result, long status) {
    if (result == CURLE_OK) return status < 400 ? "" : fmt::format("ProtocolError: status {}", status);
    const char* kind =
        result == CURLE_WRITE_ERROR || result == CURLE_BAD_CONTENT_ENCODING ? "DataProcessingError" : "ConnectionError";
    return fmt::format("{}: {}", kind, *exchange.error ? exchange.error : curl_easy_strerror(result));
}

// The library's own way of following would send a write without its body, or a body to any host.
bool KavonHttpRequestProvider::Exchanges::Redirect(const std::shared_ptr<Exchange>& exchange, int status) {
    char* location = nullptr;
    curl_easy_getinfo(exchange->handle, CURLINFO_REDIRECT_URL, &location);
    if (!location || ++exchange->redirects > mostRedirects) return false;
    std::optional<HttpRequest> next = FollowRedirect(exchange->request, status, location);
    if (!next) return false;
    exchange->request = *std::move(next);
    exchange->report.Response.Body.clear();
    Begin(exchange);
    curl_multi_wakeup(multi);
    return true;
}

void KavonHttpRequestProvider::Exchanges::Finish(CURL* handle, CURLcode result) {
    std::shared_ptr<Exchange> exchange = std::move(running.extract(handle).mapped());
    HttpResponse& response = exchange->report.Response;
    long status = 0;
    curl_off_t microseconds = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(handle, CURLINFO_TOTAL_TIME_T, &microseconds);
    response.Headers = HeadersOf(handle);
    response.RoundTripTimeMilliseconds += unsigned(microseconds / 1000);
    curl_multi_remove_handle(multi, handle);
    if (result == CURLE_OK && Redirect(exchange, int(status))) return;
    if (exchange->download && !exchange->file.flush() && result == CURLE_OK) result = CURLE_WRITE_ERROR;
    exchange->file.close();
    response.NetworkSuccess = result == CURLE_OK;
    if (response.NetworkSuccess) response.ResultCode = (int)status;
    response.ErrorResultString = ErrorText(*exchange, result, status);
    if (result == CURLE_WRITE_ERROR)
        debug.Warn("The answer of {} {}", Url(exchange->report.Request.Url).host,
                   exchange->download ? "can't be written" : "is too large");
    if (debug.IsVerboseEnabled()) debug.Verbose(exchange->report.ToText());
    exchange->End();
}

// ---- On the main thread ----

KavonHttpRequestProvider::KavonHttpRequestProvider(NetworkSettings settings)
    : exchanges(std::make_unique<Exchanges>(std::move(settings))) {}
KavonHttpRequestProvider::~KavonHttpRequestProvider() = default;

// Static: the provider may be gone before its last answer is seen.
static Task<HttpResponse> Await(std::shared_ptr<Exchange> exchange, Ref<KavonHttpRequestProvider> provider) {
    do co_await NextFrame();
    while (!exchange->isDone);
    if (provider) provider->OnLoggedRequest.Raise(exchange->report);
    co_return std::move(exchange->report.Response);
}

Task<HttpResponse> KavonHttpRequestProvider::SendRequest(HttpRequest request) {
    return Await(exchanges->Start(std::move(request)), this);
}

Task<HttpResponse> KavonHttpRequestProvider::Download(HttpRequest request, std::shared_ptr<HttpDownload> download) {
    return Await(exchanges->Start(std::move(request), std::move(download)), this);
}
