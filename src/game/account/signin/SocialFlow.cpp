/*
 * Links, unlinks and reconnects in coroutines that the public methods start without waiting for
 * them. Each coroutine holds an AccountBusy while it works, which sets isBusy, shows the waiting
 * popup and ends both when its scope is left, by whatever way. Linking first locks saving, then
 * asks the provider who owns the account, and only where another player is involved goes on to the
 * choice of a save and the switch. The Outcome travels back to LinkWithProvider, which opens the
 * closing popup after that scope, so that it follows the waiting one.
 */
#include "SocialFlow.h"

#include "SignInPopups.h"
#include "game/framework/signals/Fire.h"
#include "game/save/PlayerStateController.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GameManagerService.h"

// All are measured against realTime. The first two follow each other in LockSaving, which can
// therefore wait 60 + 10 = 70 seconds, besides the time UntilMayAsk takes.
static constexpr double secondsForLogin = 60, secondsForLastSave = 10, secondsForReconnecting = 20;

// For as long as it lives the player is asked to wait, and nothing else about the account can begin.
class AccountBusy {
public:
    AccountBusy(SocialFlow& flow, const char* popup, SocialFlow::Completed completed)
        : flow(&flow),
          saves(&flow.surroundings.saves),
          waiting(SignInPopup::Open(popup)),
          completed(std::move(completed)) {
        flow.isBusy = true;
    }
    // Saving and isBusy are released before the callback, so it finds the flow idle. The
    // references are tested because a coroutine may end later than what they point to. The
    // callback runs inside a destructor, which no exception may leave without ending the program.
    ~AccountBusy() {
        if (saves) saves->SetSocialLinkingInProgress(false);
        if (flow) flow->isBusy = false;
        if (waiting) waiting->Close(true);
        if (completed) Guard("the end of a change of account", completed);
    }
    // A copy would end the wait twice: isBusy would fall while the first still works, and
    // completed would be called again.
    AccountBusy(const AccountBusy&) = delete;

private:
    const Ref<SocialFlow> flow;
    const Ref<PlayerStateController> saves;
    const Ref<SignInPopup> waiting;
    const SocialFlow::Completed completed;
};

bool SocialFlow::CanShowSocialLogin() const {
    return surroundings.gameManager.AuthenticatedAndReachable() && MayPlayerLink();
}

bool SocialFlow::IsFacebookLinked() const {
    return surroundings.gameManager.AuthenticatedAndReachable() && surroundings.facebook.IsLinked();
}

bool SocialFlow::IsKnownToBeLinked() const {
    if (surroundings.gameManager.AuthenticatedAndReachable()) return IsFacebookLinked();
    const AuthData& login = *surroundings.gameManager.persistentDataStore.Get<AuthData>();
    return login.FacebookLinked || login.FacebookLimitedLinked;
}

bool SocialFlow::CanSignOut() const { return CanShowSocialLogin() && IsFacebookLinked(); }

SignalProperties SocialFlow::AnalyticsOf(const std::string& context) const {
    return {{"context", context},
            {"platform", fmt::format("{}", surroundings.facebook.SocialNetwork)},
            {"in_app_time", surroundings.player.Model<PlayerBehaviour>()->TotalPlayTime()},
            {"session_time", MainLoop::Current().time}};
}

// An inventory that is not ready has nothing to wait for and counts as sent; otherwise no
// transaction may be left.
bool SocialFlow::AreItemsSent() const {
    const ItemManager& items = surroundings.gameManager.InventoryService.Provider().Items;
    return !items.IsReady() || items.GetInventoryState().Transactions.empty();
}

// What was played until now is written first, so that it can be compared, and is there if all stays as it was.  Coins
// that still wait for that save go to the server with it, or a change of account would leave them behind.
Task<bool> SocialFlow::LockSaving() {
    // Running out of this time is no failure yet. A login that still runs is met again by isFree,
    // which has its own deadline.
    const double endOfLogin = MainLoop::Current().realTime + secondsForLogin;  // on a poor line
    while (surroundings.isConnecting() && MainLoop::Current().realTime < endOfLogin) co_await NextFrame();
    co_await surroundings.connectivity.UntilMayAsk();
    // One deadline serves both loops below: if it takes 4 seconds until saving is free, 6 are left
    // for the save and the transactions.
    const double end = MainLoop::Current().realTime + secondsForLastSave;
    auto isFree = [this] { return !surroundings.isConnecting() && surroundings.saves.CanStartSocialLinking(); };
    while (!isFree() && MainLoop::Current().realTime < end) co_await NextFrame();
    if (!isFree()) co_return false;
    // Asked for only once saving is free, and then awaited by the same test together with the
    // transactions.
    surroundings.player.RequestWriteProgressSaveDataToExternal("SocialFlow", {.immediate = true});
    while (!(isFree() && AreItemsSent()) && MainLoop::Current().realTime < end) co_await NextFrame();
    if (!isFree() || !AreItemsSent()) co_return false;
    // Set last, so that a lock that fails leaves saving as it was. The destructor of AccountBusy
    // takes it back.
    surroundings.saves.SetSocialLinkingInProgress(true);
    co_return true;
}

// ---- Linking ----

void SocialFlow::SignIn(const std::string& context, Completed completed) {
    // The popup calls LinkToFacebook itself with the same context and callback, so both ways meet
    // there.
    if (AllowDummySIWAflow) return SignInOptionsPopup::Open(context, std::move(completed));
    LinkToFacebook(context, std::move(completed));
}

void SocialFlow::LinkToFacebook(const std::string& context, Completed completed) {
    if (isBusy) return;
    if (!surroundings.connectivity.HasNetwork()) return void(SignInPopup::Open(SignInPopup::ErrorPath));
    surroundings.facebook.Logout();  // it may be for another account than the last time
    (void)LinkWithProvider(context, std::move(completed));
}

// Context and callback are taken by value, since the caller's own may be gone when the coroutine
// resumes.
Task<> SocialFlow::LinkWithProvider(std::string context, Completed completed) {
    Outcome outcome = Outcome::Failed;
    {
        // The callback is copied, not moved, because another attempt at the end needs it again. It
        // is then called once for each attempt.
        AccountBusy busy(*this, SignInPopup::SigningInPath, completed);
        // Compared afterwards instead of trusting the outcome: an exception leaves that at Failed
        // even if the player had already changed by then.
        const int playerBefore = surroundings.gameManager.dataStore.playerGeneration;
        try {
            outcome = co_await TryToLink(context);
        } catch (...) { LogError(std::current_exception(), "linking an account"); }
        // Once the player has changed, the screens must not go on as the one before, whatever went wrong after that.
        if (playerBefore != surroundings.gameManager.dataStore.playerGeneration) {
            outcome = Outcome::Switched;
            // Saving is released before the reload, while isBusy and the waiting popup last until
            // the reload is through.
            surroundings.saves.SetSocialLinkingInProgress(false);
            co_await surroundings.reloadAtHome();
        }
    }
    // Switched and Cancelled open nothing: the one has gone through the reload, the other was the
    // player's own wish.
    if (outcome == Outcome::Linked) SignInPopup::Open(SignInPopup::SuccessPath);
    if (outcome == Outcome::Failed) SignInPopup::Open(SignInPopup::ErrorPath);
    if (outcome != Outcome::Unfinished) co_return;
    const ConfirmResult answer = co_await AnswerOf(LoadScreen<SignInPopup>(SignInPopup::UnfinishedPath));
    // The question is asked outside the busy scope, so something else may have begun before it is
    // answered.
    if (answer == ConfirmResult::Confirmed && !isBusy) (void)LinkWithProvider(context, completed);  // with that login
}

Task<SocialFlow::Outcome> SocialFlow::TryToLink(std::string context) {
    // Taken before the first wait, so the times sent are those of the start, without what the
    // player spent on choosing.
    const SignalProperties analytics = AnalyticsOf(context);
    if (!co_await LockSaving()) co_return Outcome::Failed;
    RelinkingPlayerResult found = co_await surroundings.facebook.RelinkPlayer();
    if (found.LinkResult == LinkingResult::Cancelled) co_return Outcome::Cancelled;
    // No other player is involved here, so the result of the link alone decides.
    if (!found.RelinkResult.playerChanging) {
        if (!IsSuccess(found.LinkResult)) co_return Outcome::Failed;
        Fire(SignUpSignal{{"sign_up", analytics}});
        co_return Outcome::Linked;
    }
    // With nothing to choose the player is not asked, but the switch still has to be made, with
    // the save of this device.
    const RelinkingResult choice = found.RelinkResult.HasNothingToChoose() ? RelinkingResult::LocalStateChosen
                                                                           : co_await AskWhichSave(found.RelinkResult);
    const Outcome outcome = co_await SwitchAccountIfNeeded(choice, std::move(found.RelinkResult), analytics);
    // Only when this game was kept. After Switched the data is read anew by reloadAtHome instead.
    if (outcome == Outcome::Linked)
        surroundings.player.RequestWriteProgressSaveDataToExternal("SocialFlow", {.immediate = true});
    co_return outcome;
}

// A choice counts only once it is confirmed. Whoever picks the remote save and then declines sees
// both saves again; any answer but the two saves ends the loop as Cancelled.
Task<RelinkingResult> SocialFlow::AskWhichSave(GetRelinkingPlayersResult owner) {
    while (true) {
        auto saves = LoadScreen<SignInAlternateSavePopup>(SignInAlternateSavePopup::PopupPath);
        saves->Setup(owner);
        const RelinkingResult choice = co_await AnswerOf(saves);
        if (choice != RelinkingResult::LocalStateChosen && choice != RelinkingResult::RemoteStateChosen)
            co_return RelinkingResult::Cancelled;
        auto confirmation = LoadScreen<SignInAlternateConfirmPopup>(SignInAlternateConfirmPopup::PopupPath);
        confirmation->Setup(owner, choice);
        if (co_await AnswerOf(confirmation) == ConfirmResult::Confirmed) co_return choice;
    }
}

Task<SocialFlow::Outcome> SocialFlow::SwitchAccountIfNeeded(RelinkingResult choice, GetRelinkingPlayersResult owner,
                                                            SignalProperties analytics) {
    const bool takesOther = choice == RelinkingResult::RemoteStateChosen;
    // Leaves before any request is made, so cancelling changes nothing on the server.
    if (!takesOther && choice != RelinkingResult::LocalStateChosen) co_return Outcome::Cancelled;
    if (takesOther && !AreItemsSent()) co_return Outcome::Failed;  // a purchase has come in meanwhile
    SocialLinkingProvider& facebook = surroundings.facebook;
    // Only one branch is evaluated, so owner is moved from once.
    const ResponseType response = co_await (takesOther ? facebook.SwitchWithRemoteRelinkingState(std::move(owner))
                                                       : facebook.SwitchWithLocalRelinkingState(std::move(owner)));
    // Whoever keeps this game may have released the account from the other one by now.  It then belongs to nobody, and
    // the next attempt links it without a question.
    if (response != ResponseType::Success) co_return takesOther ? Outcome::Failed : Outcome::Unfinished;
    analytics["link_accepted"] = takesOther;
    Fire(GenericEventSignal{"device_linked", analytics});
    co_return takesOther ? Outcome::Switched : Outcome::Linked;
}

// ---- Unlinking ----

void SocialFlow::UnlinkFromFacebook() {
    if (isBusy) return;
    if (!surroundings.connectivity.HasNetwork()) return void(SignInPopup::Open(SignInPopup::ErrorPath));
    auto question = SignInPopup::OpenInPlaceOfCurrent(SignInPopup::SignOutPath);
    question->confirmed.Add(this, [this] { (void)UnlinkProvider(); });
}

Task<> SocialFlow::UnlinkProvider() {
    // Asked again because the question may have stood open while something else began.
    if (isBusy) co_return;
    // Starts as a failure, so that an exception from Unlink ends in the error popup as well.
    ResponseType response = ResponseType::ClientError;
    {
        AccountBusy busy(*this, SignInPopup::SigningOutPath, nullptr);
        co_await surroundings.connectivity.UntilMayAsk();
        try {
            response = co_await surroundings.facebook.Unlink();
        } catch (...) { LogError(std::current_exception(), "unlinking an account"); }
    }
    if (response != ResponseType::Success) SignInPopup::Open(SignInPopup::ErrorPath);
}

// ---- Reconnecting ----

void SocialFlow::TryReconnectToGM(Completed connected) {
    if (!isBusy && !surroundings.gameManager.AuthenticatedAndOnline()) (void)Reconnect(std::move(connected));
}

// The login merges what the server has into what was played meanwhile, so nothing is cleared before.
Task<> SocialFlow::Reconnect(Completed connected) {
    GameManagerService& game = surroundings.gameManager;
    {
        // AccountBusy gets no callback, since it would call it whatever the result; connected is
        // for success and is called below.
        AccountBusy busy(*this, SignInPopup::SigningInPath, nullptr);
        co_await surroundings.connectivity.UntilMayAsk();
        // Looked up only after the wait, during which the network or the login may have changed.
        const bool needsLogin = surroundings.connectivity.HasNetwork() && !game.AuthenticatedAndReachable();
        // A login already under way is not started a second time; the loop below waits for either.
        if (needsLogin && !surroundings.isConnecting()) (void)surroundings.connect();
        const double end = MainLoop::Current().realTime + secondsForReconnecting;  // then it goes on without being seen
        while (surroundings.isConnecting() && MainLoop::Current().realTime < end) co_await NextFrame();
    }
    if (!connected) co_return;  // the page that has asked shows how it ended
    if (game.AuthenticatedAndReachable())
        connected();
    else
        SignInPopup::Open(SignInPopup::ErrorPath);
}
