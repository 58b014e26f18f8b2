#pragma once
#include "Hamper.h"
#include "game/framework/popups/AbstractPopupController.h"

// Base of the popups that present a reward in a hamper (Frames/HamperPopup), mostly one of the depot.  The first tap
// opens the hamper, and has the reward's owner pay it; the second sends everything flying, and then the popup closes.
// A tap counts once in each state.  A popup that is closed before the first tap leaves the reward where it was.
class RewardHamperPopup : public AbstractPopupController {
public:
    Event<> OnRevealRewards;

    void SetupReward(int rewardId);
    void InitWithSpoofData() override;
    void Show() override;
    void Escape() override { OnInput(); }
    bool RequiresOverlay() const override { return false; }
    void Describe(Fields& fields) override;

protected:
    struct Kind {
        RewardType type;
        std::string adPlacement;
        std::string analyticsContext = {};      // empty: the claim is not reported as a gift
        std::string funnelStep = {};            // follows "Level12"; empty: none
        bool alwaysRequestsAd = false;          // also for a reward without an ad part
        bool offersAd = true;                   // false: what the ad would add only shows, with its padlock
        std::optional<RewardType> paidAs = {};  // in place of the reward's own type, which names the giver
    };
    explicit RewardHamperPopup(Kind kind) : kind(std::move(kind)) {}

    struct Offered {
        Reward base;
        std::optional<Reward> ad = {};
        HamperContents::Receipts receipts = {};
        bool isBasePaid = false;                  // before the popup opened, and held back
        bool isOnlyShown = false;                 // it is paid and flown elsewhere
        std::function<bool()> isStillThere = {};  // asked at the first tap: it may be opened elsewhere
        std::function<bool()> claim = {};         // at that tap, by its owner: pays, marks and saves; false: not paid
    };
    void Present(std::optional<Offered> reward);

    virtual void PrepareHamper() {}  // where the screen has none of its own
    virtual void OnFirstShow() {}
    virtual Routine PlayIntro();  // ends when the hamper may be tapped
    virtual void OnOpened() {}
    virtual void OnCollected() {}                       // only for a reward that was paid
    std::vector<RewardPayout> PayoutsReceived() const;  // with those of the ad, if it was watched

    bool BringsAvatar() const;
    void TellFunnel(const std::string& step);  // of the level that the player has reached

    Ref<Hamper> hamper;
    Kind kind;

private:
    enum class State { NotSetUp, Intro, Closed, Opening, Opened, WatchingAd, Claiming };
    void Enter(State next);
    void Begin();
    void OnInput();
    void Open();
    void Claim();
    Task<> OnWatchAd();
    void OnHamperComplete();
    void ShowAdButton(bool isShown);
    void ReportClaim() const;

    Routine RunIntro();
    Routine SwitchToClaimView();
    Routine AttractToAd();
    Routine FadeAndCollect();

    std::vector<Ref<SceneObject>> popupCanvasGroup;  // all but the hamper
    Ref<SceneObject> unboxView, claimView, extraRewardsButton, claimButtonView;
    float claimButtonAdWidth = 560, claimButtonNoAdWidth = 580;
    Ref<class Animator> watchAdAttractor;
    std::string watchAdAttractAnimation = "Attract", revealAnimation = "Reveal";
    float watchAdAttractInterval = 2;

    State state = State::NotSetUp;
    std::optional<Offered> offered;
    bool hasBeenShown = false, hasBegun = false;
    bool isPaid =
        false;        // stays false if the inventory refuses the reward: no ad is offered then, and no claim reported
    Routine running;  // of the state
};
