/*
 * Builds the requests that log a player in, associate two players and register this device for
 * push notifications, and hands them to ServiceBase, which sends them.
 */
#include "GMPlayerService.h"

#include "AuthData.h"
#include "packages/serialisation/Serialisation.h"

std::string UtcOffsetText() {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // "%z" gives a sign and four digits, so five characters and the terminator fit in the eight.
    // "+0100" is split after the third character into "+01" and "00" and joined as "+01:00".
    char text[8] = "";
    std::strftime(text, sizeof text, "%z", &local);
    return std::string(text, 3) + ":" + std::string(text + 3, 2);
}

Task<ResponseLinks> GMPlayerService::Login(LoginRequestModel data) {
    return serviceBase->PerformManagedRoute(RouteKeys::Login, LoginRequestModel::ContentType, Serialize(data));
}

// The path names the current player and the body the one to associate, so swapping the arguments
// turns the request round.
Task<SimpleResponse> GMPlayerService::AssociatePlayer(std::string currentPlayerId, std::string playerIdToAssociate) {
    return serviceBase->PerformManagedRoute<SimpleResponse>(
        {.Method = MethodType::PUT,
         .Url = serviceBase->HttpDomain() + "/players/" + currentPlayerId + "/associations",
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {PlayerAssociationRequestModel::ContentType},
         .ExpectedErrors = {422},
         .Body = Serialize(PlayerAssociationRequestModel{playerIdToAssociate})});
}

void GMPlayerDevicesService::PutDeviceNotificationToken(const std::string& token) {
    // Stored before the online check, so an offline call still leaves the token in the public
    // field.
    RemoteNotificationsToken = token;
    if (!onlineAuthenticator->AuthenticatedAndOnline()) return;
    Ref<AuthData> auth = dataStoreManager->Get<AuthData>();
    (void)gmService->PerformManagedRoute<DevicesResponse>(
        {.Key = RouteKeys::PutDevices,
         .Method = MethodType::PUT,
         .Url = gmService->HttpDomain() + "/devices/" + auth->DeviceID,
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {DevicesResponse::ContentType},
         .Body = Serialize(DevicesModel{token, auth->DeviceSecret, UtcOffsetText()})});
}
