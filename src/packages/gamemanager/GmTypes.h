#pragma once

ENUM(ResponseType, Success, Offline, NetworkError, SessionUnrecoverable, UnprocessableEntity, ClientError,
     OfflinePlayerDeleted);
ENUM(UserIdEventType, UserIdCreated, UserIdUpdated, UserIdSwitched, UserIdAlreadySet, None);
ENUM(VendorType, Windows, Android, Amazon, iOS);

// What the game tells the server about itself.
struct GMConfig {
    std::string GameCode;
    std::string DefaultLanguage;
    std::vector<std::string> FallbackLanguages;
    VendorType Vendor = VendorType::Android;
    std::string ClientVersion;
    std::string Scale;  // of the content's pictures
};

class IUserIdEventConsumer {
public:
    virtual ~IUserIdEventConsumer() = default;
    virtual void OnUserIdChanged(const std::string& playerId, UserIdEventType eventType) = 0;
};

// Who we are, and whether a call makes sense now.  Every feature client asks before it calls.
class IOnlineAuthenticator {
public:
    virtual ~IOnlineAuthenticator() = default;
    virtual std::string Id() = 0;
    virtual bool AuthenticatedAndOnline() = 0;
};

struct GMAPIException : std::runtime_error {
    std::string Domain, Path;
    int StatusCode;

    explicit GMAPIException(const std::string& error, std::string domain = "", std::string path = "",
                            int statusCode = 0)
        : runtime_error(error),
          Domain(std::move(domain)),
          Path(std::move(path)),
          StatusCode(statusCode) {}
};

struct GmResponse {
    ResponseType response = ResponseType::Success;
    std::string message;
};
