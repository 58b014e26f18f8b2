#pragma once
//   GetRelinkingPlayersResult owner = co_await social.GetRelinkingPlayers(auth, network);  // whose is this account?
//   if (!owner.IsRelinkUnacceptable()) co_await social.LinkSocial(auth, network);
//   else if (owner.playerChanging)                                        // another player's: this one has the choice
//       co_await social.SwitchPlayerWithRemoteState(owner, network);      // to go on as the other
//       co_await social.SwitchPlayerWithLocalState(owner, auth, network);  // or to take the account over
#include "AuthData.h"
#include "ConsentModels.h"
#include "GMPlayerProfileService.h"
#include "GMPlayerStateService.h"
#include "InventoryModels.h"
#include "SocialModels.h"

class GameManagerService;

ENUM(ConnectWithSocialResultType, CurrentOrNewLinkCreated, SwitchedAccounts, Error);

// Whose a social account is.  Of another player it holds all that one needs to see, and to go on as him.
struct GetRelinkingPlayersResult {
    ConnectWithSocialResultType resultType = ConnectWithSocialResultType::CurrentOrNewLinkCreated;
    std::string errorMessage;
    bool playerChanging = false;  // it is another player's

    std::shared_ptr<GameManagerService> remotePlayer;
    GetRemotePlayerStateResult remotePlayerState;
    RemoteInventoryState remoteInventoryState;
    GetPlayerProfileResponse remotePlayerProfile;
    ConsentsListModel remoteConsent;
    Json localPlayerState, localPlayerProfile;
    InventoryState localInventoryState;

    static GetRelinkingPlayersResult Error(const std::string& message) {
        return {.resultType = ConnectWithSocialResultType::Error, .errorMessage = message};
    }
    bool IsRelinkUnacceptable() const { return playerChanging || resultType == ConnectWithSocialResultType::Error; }
    // The other player has never saved anything.  One who only lacks a profile may still have come far.
    bool HasNothingToChoose() const { return remotePlayerState.IsNullData(); }
};

// The player's links to accounts of social networks.  Everything about another player goes through a client of his own,
// so none of it can touch what this device keeps.
class GMSocialService : public IPlayerClient {
public:
    GMSocialService(GameManagerService& game, Ref<ServiceBase> serviceBase) : game(game), serviceBase(serviceBase) {}

    Task<> GetSocialLinks();  // fetches what the next two tell
    bool IsSocialLinkAvailable(SocialNetwork network) const { return Find(network); }
    bool IsSocialNetworkLinked(SocialNetwork network) const { return Find(network) && Find(network)->isLinked; }
    std::vector<SocialNetwork> LinkedNetworks() const;  // by which the player is recognised on another device

    Task<GmResponse> LinkSocial(SocialAuth auth, SocialNetwork network);
    Task<GmResponse> UnlinkSocial(SocialNetwork network);
    Task<bool> UnlinkAll();  // whether the server has confirmed that no link is left

    Task<GetRelinkingPlayersResult> GetRelinkingPlayers(SocialAuth auth, SocialNetwork network);
    Task<ResponseType> SwitchPlayerWithRemoteState(GetRelinkingPlayersResult player, SocialNetwork network);
    Task<GmResponse> SwitchPlayerWithLocalState(GetRelinkingPlayersResult player, SocialAuth auth,
                                                SocialNetwork network);

    void LeavePlayer() override { links = {}; }

private:
    const SocialLinksResponse::SocialNetworkModel* Find(SocialNetwork network) const;
    Task<GetRelinkingPlayersResult> GetChangingPlayerData(LoginResponseModel login);
    RouteDefinition LinkRoute(RouteKeys key, MethodType method, SocialNetwork network) const;
    void NoteLink(SocialNetwork network, bool isLinked);

    GameManagerService& game;
    Ref<ServiceBase> serviceBase;
    SocialLinksResponse links;
};
