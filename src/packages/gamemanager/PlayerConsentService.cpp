/*
 * Builds the address of the consent page and sends the request to delete a player, both with an
 * encrypted token that names the player, the game and the device. GetTosUrl and
 * StartGDPRDeletionRequest ask CanBuildToken first; BuildEncryptedData checks nothing itself, so
 * another caller has to see to that.
 */
#include "PlayerConsentService.h"

#include "UrlEncoder.h"
#include "packages/CommunicationServices/Aes256Encryptor.h"

std::string PlayerConsentService::BuildEncryptedData(const std::string& deviceId) {
    const Json identity = {{"playerId", surroundings.onlineAuthenticator->Id()},
                           {"gameCode", surroundings.gameCode},
                           {"deviceId", deviceId}};
    // The newline is encrypted along with the JSON, so it is part of what the server finds when it
    // decrypts the token.
    return Aes256Encryptor::Encrypt(PrintJson(identity) + "\n", surroundings.secret.Data(), surroundings.tokenVector);
}

std::string PlayerConsentService::GetTosUrl(const std::string& deviceId) {
    const std::string& address = surroundings.consentUrl.Data();
    if (!CanBuildToken() || address.empty()) return "";
    // The token is escaped, or a character such as & in it would end the parameter early.
    return fmt::format("{}?player-id={}&data={}", address, surroundings.onlineAuthenticator->Id(),
                       UrlEncode(BuildEncryptedData(deviceId)));
}

Task<bool> PlayerConsentService::StartGDPRDeletionRequest(std::string deviceId) {
    static constexpr auto mediaType = "application/vnd.vantrel.gdpr-service.removal-request.v1+json";
    if (!CanBuildToken()) co_return false;
    const Json request = {{"data", {{"removalToken", BuildEncryptedData(deviceId)}, {"externalId", ""}}}};
    // Of the status codes only 201 counts as done; a 200 alone gives false.
    auto answer = co_await surroundings.serviceBase->PerformManagedRoute<SimpleResponse>(
        {.Method = MethodType::POST,
         .Url = surroundings.serviceBase->HttpDomain() + "/gdpr-service/removal-requests",
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {mediaType},
         .OutboundContentType = mediaType,
         .Body = PrintJson(request)});
    // If its answer was lost, the repeated call finds no session, and the renewal says that there is no such player.
    co_return answer.StatusCode == 201 || surroundings.gmAuth.LastAuthResult == ResponseType::OfflinePlayerDeleted;
}
