#pragma once
#include "ZorbelStateBehaviour.h"

class FSMPlayAudio;

// Says one of several things, by chance and not too often.
class ZorbelVoice {
public:
    int chanceToPlayAudio = 100;
    int cooldown = 30;  // seconds
    std::vector<std::string> audiosToPlayAtRandom;
    std::int64_t LastTimeTriggeredStamp = 0;

    bool IsOnCooldown() const;
    // `last` is what was said before: it is not repeated, and cut short.
    void PlayAtRandom(std::vector<std::string> audios, std::string& last);
    void Play(const std::vector<std::string>& audios, std::size_t index, std::string& last);

protected:
    void DescribeVoice(Fields& fields);
    std::vector<Ref<FSMPlayAudio>> dependantCooldowns;  // they keep this one silent, too

private:
    bool MayPlay(bool hasAudios) const;
};

// Makes a sound when a state is entered.
class FSMPlayAudio : public ZorbelStateBehaviour, public ZorbelVoice {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

protected:
    std::string& LastAudioKey() const { return Object().GetInParents<ZorbelStates>()->LastAudioKey; }
};

// The one whose index a parameter of the state machine holds.
class PlayAudioTrackedIndex : public FSMPlayAudio {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

private:
    std::string trackedParameter;
};

// After a win: the more moves are left, the prouder.
class PlayOnCompleteAudio : public FSMPlayAudio {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

private:
    bool activateConditions = false;
    int X_aboveLimit = 5, Y_belowLimit = 3;
    std::vector<std::string> audiosToBePlayedOver_X_Moves, audiosToBePlayedOver_Y_Moves;
};

// The same rules for sounds that a screen asks for: <Call time="0.4" operation="voice.PlayAudioFromList"/>
class PlayAudio : public Component, public ZorbelVoice {
public:
    void PlayAudioFromList() { PlayAtRandom(audiosToPlayAtRandom, LevelServices::Current().lastSoundOfPlayAudio); }
    void Describe(Fields& fields) override;
};
