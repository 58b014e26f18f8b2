#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"
#include "packages/serialisation/Serialisation.h"

// A player's entry in a group, with parameters whose meaning is the game's.
struct MatchmakingOpponentData {
    std::string id, playerId;  // given by the server
    std::string group;
    int intParam01 = 0, intParam02 = 0;
    std::string strParam01;
    bool boolParam01 = false;

    void Describe(Fields& fields) {
        fields("id", id).NullWhenEmpty();
        fields("playerId", playerId).NullWhenEmpty();
        fields("group", group);
        fields("intParam01", intParam01);
        fields("intParam02", intParam02);
        fields("strParam01", strParam01);
        fields("boolParam01", boolParam01);
    }
};

struct MatchmakingOpponentResponse : BaseResponse {
    MatchmakingOpponentData data;

    void Describe(Fields& fields) { fields("data", data); }
};

struct MatchmakingOpponentResult {
    struct PlayerProfile {
        Json data;

        template<class T> T ToObject() const {
            return data.is_null() ? T() : Deserialize<T>(data);
        }  // throws DataError
        void Describe(Fields& fields) { fields("data", data); }
    };
    std::string id, playerId;
    PlayerProfile playerProfile;

    void Describe(Fields& fields) {
        fields("id", id);
        fields("playerId", playerId);
        fields("playerProfile", playerProfile);
    }
};

struct MatchmakingOpponentResultsData {
    std::vector<MatchmakingOpponentResult> opponents;

    void Describe(Fields& fields) { fields("opponents", opponents); }
};

struct MatchmakingOpponentResultsResponse : BaseResponse {
    MatchmakingOpponentResultsData data;

    void Describe(Fields& fields) { fields("data", data); }
};

struct MatchmakingFilters {  // an empty one is left out
    std::string intParam01Filter, intParam02Filter, strParam01Filter, boolParam01Filter;
};

// Enters the player in a group on the game server, and finds opponents there.  Offline, every operation gives nothing
// and makes no call.
class GMMatchmakingService {
public:
    GMMatchmakingService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    Task<std::optional<MatchmakingOpponentResponse>> Register(const std::string& group, int intParam01, int intParam02,
                                                              const std::string& strParam01, bool boolParam01);
    Task<std::optional<MatchmakingOpponentResponse>> Update(const std::string& id, const std::string& operation,
                                                            const std::string& field, int value);
    Task<std::optional<MatchmakingOpponentResultsResponse>> GetOpponents(const std::string& group, int size,
                                                                         const MatchmakingFilters& filters = {});

private:
    Task<std::optional<MatchmakingOpponentResponse>> Send(MethodType method, const std::string& entry, Json data,
                                                          std::vector<int> expectedErrors);
    std::string OpponentsUrl() const { return serviceBase->HttpDomain() + "/multiplayer/matchmaking/opponents"; }

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
