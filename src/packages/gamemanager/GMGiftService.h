#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"

// A gift that another player has sent, and that waits on the server.
struct GiftAssignmentDataModel {
    std::string id;        // to delete it
    std::string senderId;  // as the server knows him, whatever his profile says
    Json senderProfile;    // the sender's game wrote these two: they may be anything
    Json giftData;

    static GiftAssignmentDataModel FromAnswer(const Json& assignment);  // throws DataError
};

// Gifts from player to player.  The server keeps each until its receiver deletes it.  Nothing here throws: look at an
// answer's WasError.
class GMGiftService {
public:
    GMGiftService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    // Without those that cannot be read.
    Task<DataResponse<std::vector<GiftAssignmentDataModel>>> GetGiftAssignments();
    Task<SimpleResponse> DeleteGiftAssignment(std::string id);
    Task<SimpleResponse> CreateGiftAssignments(std::string platform, std::vector<std::string> recipients, Json payload);

private:
    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
