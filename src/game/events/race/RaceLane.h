#pragma once
#include "CompetitiveRaceEvent.h"
#include "base/RandomNumberProvider.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/RankView.h"
#include "game/framework/widgets/RewardView.h"

// A racer on his lane.  Its clips tell the lane when to go on.
class CompetitiveRaceEventDonkeyView : public Component {
public:
    Event<> OnLevelUpAction, OnFinishedLevelUpAction, OnRemoveDonkeyApexAction, OnRemoveDonkeyAction;

    void Setup(bool isCurrentPlayer, const std::string& playerId, Color laneColor);
    void SetScoreText(int score) { scoreText->text = std::to_string(score); }
    void PlayLevelUpAnimation() { animator->Play("LevelUp"); }
    void TriggerAnimation(const char* trigger) { animator->SetTrigger(trigger); }
    void SetDustActive(bool isActive) { dust->SetActive(isActive); }
    void Created() override { animator = Object().Get<Animator>(); }
    void Describe(Fields& fields) override;

private:
    void OnLevelUp() { OnLevelUpAction.Raise(); }
    void OnFinishedLevelUp() { OnFinishedLevelUpAction.Raise(); }
    void OnRemoveDonkeyApex() { OnRemoveDonkeyApexAction.Raise(); }
    void OnRemoveDonkey() { OnRemoveDonkeyAction.Raise(); }
    void DonkeyIdleRandomizer();  // the same racer always has the same habits

    Ref<Animator> animator;
    Ref<SceneObject> redSaddle, blueSaddle, dust;
    Ref<Image> cloth;  // on his back, in the colour of his lane
    Ref<Label> scoreText;
    RandomNumberProvider random{1};
};

// One racer's lane.  He runs from where the player has last seen him to where he is now; a finished lane shows the
// chest of his place, and what is in it.
class CompetitiveRaceLeaderboardEntry : public Component {
public:
    Event<> OnFinishAnimationAction;  // he has arrived
    void Setup(const CompetitiveRaceEvent& event, const Racer& racer, const RankView::Entry& row);
    void ShowName(const std::string& name) { userName->text = name; }
    bool GoTo(const Racer& racer);  // false: he stays
    void UpdateMedal();
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnEntryPressed();
    void StartDonkeyMoving();
    void Arrive();
    void FinishTrack();
    void FillPrizes();  // of his present place

    Ref<AvatarView> avatar;
    Ref<Label> userName, clanName;
    Ref<Image> backgroundImage, frameImage, chest;
    Ref<SceneObject> reward, prizes;
    Template<RewardView> prizeTemplate;
    Ref<SceneObject> track, donkeyRoot, finishLine;
    Ref<Image> trail;  // on the track, as far as he has come; its colour is that of the lane
    Ref<Animator> medal;
    Ref<CompetitiveRaceEventDonkeyView> donkey;
    float speedFactor = 0.6f;             // of the track, in a second
    float position = 0, destination = 0;  // on the track, from 0 to 1
    int goal = 1, score = 0, rank = 0, lastSeenRank = 0;
    bool isRunning = false, isMoving = false;  // he also runs while he gets his new number
    std::vector<ActionTooltip::Action> actions;
    Ref<const CompetitiveRaceEvent> race;
};
