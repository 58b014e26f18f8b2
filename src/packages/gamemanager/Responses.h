#pragma once
#include "packages/CommunicationServices/Http/HttpRequest.h"

// How a call to the game server ended.  Typed answers derive from it and describe the fields of the body.
struct BaseResponse {
    bool WasError = false;
    int StatusCode = 0;  // 0: there was no answer
    std::string ResponseContentType;
    std::string ErrorMessage;
    HttpHeaders Headers;

    std::string Header(const std::string& name) const;  // empty when there is none
    void Describe(Fields&) {}
    void ConvertToError(const std::string&) {}  // an answer may read more out of the server's message
};

template<std::derived_from<BaseResponse> T> T BuildErrorResponse(int statusCode, const std::string& errorMessage) {
    T response;
    response.WasError = true;
    response.StatusCode = statusCode;
    response.ErrorMessage = errorMessage;
    response.ConvertToError(errorMessage);
    return response;
}

struct SimpleResponse : BaseResponse {};  // nothing but how it ended

// An answer that also reads the list of errors in the body of a failed call.
struct BaseResponseWithErrors : BaseResponse {
    struct Error {
        int clientCode = 0;  // the server's own number for it
        std::string detail;
        int status = 0;

        void Describe(Fields& fields) {
            fields("clientCode", clientCode);
            fields("detail", detail);
            fields("status", status);
        }
    };
    std::vector<Error> Errors;

    const Error* GetFirstError() const { return Errors.empty() ? nullptr : &Errors[0]; }
    void ConvertToError(const std::string& errorMessage);  // a message that is no such list is left at that
    void Describe(Fields& fields) { fields("Errors", Errors); }
};

template<class T> struct DataResponse : BaseResponse {
    T Data{};  // only when it was no error

    DataResponse(T data, const BaseResponse& parent) : BaseResponse(parent) {
        if (!WasError) Data = std::move(data);
    }
};

// What feature clients answer instead of calling.
template<class T> DataResponse<T> BuildDefaultOfflineResponse() {
    return {T(), BuildErrorResponse<SimpleResponse>(0, "Could not perform the request in offline mode")};
}

// What a relink asks about something that was fetched for the other account.
class IRemoteState {
public:
    virtual ~IRemoteState() = default;
    virtual bool WasNon404Error() const = 0;
    virtual bool IsNullData() const = 0;
};

struct GenericLink {
    std::string rel, href;

    bool operator==(const GenericLink&) const = default;
    void Describe(Fields& fields) {
        fields("rel", rel).Required();
        fields("href", href).Required();
    }
};

std::string FindLink(const std::vector<GenericLink>& links, std::string_view rel);  // the first such address, or ""

struct ResponseLinks : BaseResponse {
    std::vector<GenericLink> links;

    void Describe(Fields& fields) { fields("links", links); }
    std::string Find(const std::string& rel) const { return FindLink(links, rel); }
};
