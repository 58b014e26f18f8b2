#pragma once
#include "SaveConflictPopups.h"
#include "game/framework/signals/AppSignals.h"
#include "game/save/Player.h"
#include "packages/SocialNetworkService/SocialLinkingProvider.h"
#include "packages/services/ServiceManager.h"

class AccountBusy;
class ConnectivityService;

// The one place where a player links an account, chooses between two saves, unlinks, or reconnects.  One thing happens
// at a time, and however it ends, the waiting popup closes and saving goes on.
class SocialFlow : public IService {
public:
    struct Surroundings {
        GameManagerService& gameManager;
        SocialLinkingProvider& facebook;
        PlayerStateController& saves;
        Player& player;
        const ConnectivityService& connectivity;
        std::function<bool()> isConnecting;    // the login of the start-up is still under way
        std::function<Task<>()> connect;       // that login, once more
        std::function<Task<>()> reloadAtHome;  // reads all of the player's data anew on the way to the home screen
        std::function<bool()> mayPlayerLink;   // is the player old enough?
    };
    explicit SocialFlow(Surroundings surroundings) : surroundings(std::move(surroundings)) {}
    static Ref<SocialFlow> Current() { return ServiceManager::Get<SocialFlow>(); }

    using Completed = std::function<void()>;  // called at the end, whatever that was
    // Begins at once, or asks first with which account where there may be several.
    void SignIn(const std::string& context, Completed completed = nullptr);
    bool AllowDummySIWAflow = false;  // for testers: as if there were a second kind of account
    void LinkToFacebook(const std::string& context, Completed completed = nullptr);
    void UnlinkFromFacebook();
    // What is given is called only when that has succeeded; a failure is then told.
    void TryReconnectToGM(Completed connected = nullptr);

    bool MayPlayerLink() const { return surroundings.mayPlayerLink(); }
    bool CanShowSocialLogin() const;  // and is there a server?
    bool IsFacebookLinked() const;    // the server says so
    bool IsKnownToBeLinked() const;   // without a server, as this device remembers it
    bool CanSignOut() const;

private:
    enum class Outcome { Linked, Switched, Cancelled, Failed, Unfinished };
    Task<> LinkWithProvider(std::string context, Completed completed);
    Task<Outcome> TryToLink(std::string context);
    Task<RelinkingResult> AskWhichSave(GetRelinkingPlayersResult owner);
    Task<Outcome> SwitchAccountIfNeeded(RelinkingResult choice, GetRelinkingPlayersResult owner,
                                        SignalProperties analytics);
    Task<> UnlinkProvider();
    Task<> Reconnect(Completed connected);
    Task<bool> LockSaving();
    bool AreItemsSent() const;
    SignalProperties AnalyticsOf(const std::string& context) const;

    const Surroundings surroundings;
    bool isBusy = false;
    friend AccountBusy;
};
