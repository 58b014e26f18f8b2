/*
 * Carries out calls and turns their outcome, good or bad, into an answer. Perform does the network
 * part and gives the raw body; Parse and Read then make JSON and a record of it, logging what is
 * malformed. The call by key also hands the JSON to the data store, provided the player is still
 * the same one.
 */
#include "ServiceBase.h"

#include "RouteDispatcher.h"
#include "packages/CommunicationServices/Http/MediaType.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

// Mismatches are only logged: an undeclared type comes back empty for the caller to replace, and
// one outside the accepted list is still used.
static std::string DeclaredType(const HttpResponse& response, const RouteDefinition& route) {
    const std::string type = MediaTypeOf(response);
    if (type.empty()) {
        if (!response.Body.empty())
            debug.Warn("{} had body but did not declare a content type, falling back to Accept type.", route.Key);
        return "";
    }
    auto& accepted = route.AcceptHeader;
    if (!accepted.empty() && std::ranges::find(accepted, type) == accepted.end())
        debug.Error("Response for {} included Content-Type '{}' which was not included in the list of permissible "
                    "content types",
                    route.Key, type);
    return type;
}

Task<ServiceBase::Answer> ServiceBase::Perform(RouteDefinition route) {
    Answer answer;
    HttpResponse response;
    try {
        response = co_await routeDispatcher->PerformRoute(route);
    } catch (const std::exception& error) {
        // The log gets the masked text, while the answer below carries the message as it is.
        debug.Error("Network Error Exception follows\n{}", MaskSecrets(error.what()));
        co_return BuildErrorResponse<Answer>(0, error.what());
    }
    // The body of a failed call becomes the error message, from which a typed answer may read its
    // error list.
    if (!response.Success()) co_return BuildErrorResponse<Answer>(response.ResultCode, response.Body);
    answer.StatusCode = response.ResultCode;
    answer.ResponseContentType = DeclaredType(response, route);
    answer.Headers = std::move(response.Headers);
    answer.Body = std::move(response.Body);
    co_return answer;
}

static void Complain(const char* what, const DataError& error, std::string_view body) {
    debug.Error("{}Malformed data! Error: '{}' - Data: {}", what, error.what(), MaskSecrets(body.substr(0, 10'000)));
}

// An empty body gives a null JSON value, while no value at all means malformed text. Callers must
// keep the two apart.
static std::optional<Json> Parse(const std::string& body) {
    try {
        return Trimmed(body).empty() ? Json() : ParseJson(body);
    } catch (const DataError& error) { Complain("Deserialisation failed! ", error, body); }
    return {};
}

// The record must be of the very type that `type` describes, as the void pointer hides it from the
// compiler.
static bool Read(const Json& json, void* record, const FieldType& type, std::string_view body) {
    try {
        FromJson(json, record, type, storedStyle);
        return true;
    } catch (const DataError& error) { Complain("Data validation failed!", error, body); }
    return false;
}

bool ServiceBase::Read(const std::string& body, void* record, const FieldType& type) {
    auto json = Parse(body);
    return json && ::Read(*json, record, type, body);
}

Task<ResponseLinks> ServiceBase::PerformManagedRoute(RouteKeys routeKey, std::string outboundContentType,
                                                     std::string body, HttpHeaders requestHeaders) {
    const RouteDefinition* stored = routes->Get(routeKey);
    if (!stored) {
        std::string error = fmt::format("No Route available for key {}", routeKey);
        debug.Error("Missing URL Exception follows\n{}", error);
        co_return BuildErrorResponse<ResponseLinks>(0, error);
    }
    // A copy, so that the body and headers of this call do not stay in the stored route.
    RouteDefinition route = *stored;
    route.OutboundContentType = std::move(outboundContentType);
    route.Body = std::move(body);
    // For a header in both, the call's value replaces the stored one.
    for (auto& [name, value] : requestHeaders) route.Headers[name] = value;
    // Taken before the first wait and compared after the last. If it was 4 and is 5 by then, the
    // answer belongs to the earlier player and must not enter the store.
    const int generation = dataStore->playerGeneration;
    Answer answer = co_await Perform(route);
    if (answer.WasError) co_return BuildErrorResponse<ResponseLinks>(answer.StatusCode, answer.ErrorMessage);

    bool hasBody = !Trimmed(answer.Body).empty();
    // The worker reads the body by reference, which holds because the answer lives in this
    // coroutine until the wait is over.
    std::optional<Json> json = co_await RunOnWorker([&body = answer.Body] { return Parse(body); });
    if (generation != dataStore->playerGeneration)
        co_return BuildErrorResponse<ResponseLinks>(0, "The player has changed since the call was made");
    ResponseLinks links;
    // A body that consists of the word null counts as unreadable, whereas an empty one passes this
    // test. The links are read before the store takes the JSON, since that moves it away.
    bool isRead = json && !(hasBody && json->is_null()) && ::Read(*json, &links, fieldType<ResponseLinks>, answer.Body);
    std::string type = answer.ResponseContentType;
    if (type.empty() && !route.AcceptHeader.empty()) type = route.AcceptHeader[0];
    // The store gets any JSON that parsed, even if the links could not be read from it. A failure
    // to keep it also makes the whole answer an error.
    if (json) isRead &= Guard("keeping an answer", [&] { dataStore->HandleResponse(type, std::move(*json)); });
    if (!isRead) co_return BuildErrorResponse<ResponseLinks>(0, unreadable);
    // Copies status, type and headers, which the body does not supply; the links already read
    // stay.
    static_cast<BaseResponse&>(links) = answer;
    co_return links;
}
