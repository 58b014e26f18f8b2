/*
 * Chooses and plays sounds under shared rules: cooldowns first, then a roll of chance, then the
 * former sound is stopped and the new one noted. The state behaviours differ in how they pick a
 * list or an index before handing over to Play or PlayAtRandom. They share one last key, reached
 * through ZorbelStates, so a sound from one cuts short that of another; PlayAudio keeps a key
 * apart.
 */
#include "FSMPlayAudio.h"

#include "engine/Engine.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/match/MatchGameController.h"

// ---- The rules ----

bool ZorbelVoice::IsOnCooldown() const { return TimeUtils::GetUtcNow() - LastTimeTriggeredStamp < cooldown; }

bool ZorbelVoice::MayPlay(bool hasAudios) const {
    if (IsOnCooldown()) return false;
    // Only the other voices' own cooldowns are asked, not their dependants, so two voices may name
    // each other without going round in circles.
    if (std::ranges::any_of(dependantCooldowns, [](auto& other) { return other && other->IsOnCooldown(); }))
        return false;
    if (!hasAudios) Log(LogLevel::Warn, "No audios set to play");
    return hasAudios;
}

void ZorbelVoice::Play(const std::vector<std::string>& audios, std::size_t index, std::string& last) {
    if (!MayPlay(!audios.empty())) return;
    // Next(101) gives 0 to 100, so a chance of 100 lets every roll through. A roll that fails
    // leaves the stamp alone and starts no cooldown.
    if (RandomNumberProvider().Next(101) > chanceToPlayAudio) return;
    Sounds& sounds = Engine::Current().sounds;
    if (!last.empty()) sounds.StopSound(last);
    last = audios.at(index);
    sounds.Play(last);
    LastTimeTriggeredStamp = TimeUtils::GetUtcNow();
}

void ZorbelVoice::PlayAtRandom(std::vector<std::string> audios, std::string& last) {
    std::erase(audios, last);
    Play(audios, audios.empty() ? 0 : std::size_t(RandomNumberProvider().Next(int(audios.size()))), last);
}

void ZorbelVoice::DescribeVoice(Fields& fields) {
    fields("chanceToPlayAudio", chanceToPlayAudio);
    fields("cooldown", cooldown);
    fields("dependantCooldowns", dependantCooldowns);
    fields("audiosToPlayAtRandom", audiosToPlayAtRandom);
}

// ---- In a state ----

void FSMPlayAudio::OnStateEnter(Animator&) { PlayAtRandom(audiosToPlayAtRandom, LastAudioKey()); }

void FSMPlayAudio::Describe(Fields& fields) {
    ZorbelStateBehaviour::Describe(fields);
    DescribeVoice(fields);
}

void PlayAudioTrackedIndex::OnStateEnter(Animator& states) {
    if (trackedParameter.empty() || !states.HasParameter(trackedParameter)) return FSMPlayAudio::OnStateEnter(states);
    // The index must lie within the list, as at() throws for one outside; the last sound is not
    // left out here.
    Play(audiosToPlayAtRandom, std::size_t(states.GetInteger(trackedParameter)), LastAudioKey());
}

void PlayAudioTrackedIndex::Describe(Fields& fields) {
    FSMPlayAudio::Describe(fields);
    fields("trackedParameter", trackedParameter).Required();
}

void PlayOnCompleteAudio::OnStateEnter(Animator& states) {
    if (!activateConditions) return FSMPlayAudio::OnStateEnter(states);
    const MatchGameController* match = LevelServices::Current().matchGame.MatchGameController();
    std::optional<int> moves = match ? match->level.lossCondition.MovesRemaining() : std::nullopt;
    // With the limits 5 and 3, 6 moves left take the X list, 4 the Y list, and 2 say nothing.
    if (!moves || *moves < Y_belowLimit) return;
    PlayAtRandom(*moves >= X_aboveLimit ? audiosToBePlayedOver_X_Moves : audiosToBePlayedOver_Y_Moves, LastAudioKey());
}

void PlayOnCompleteAudio::Describe(Fields& fields) {
    FSMPlayAudio::Describe(fields);
    fields("activateConditions", activateConditions);
    fields("X_aboveLimit", X_aboveLimit);
    fields("Y_belowLimit", Y_belowLimit);
    fields("audiosToBePlayedOver_X_Moves", audiosToBePlayedOver_X_Moves);
    fields("audiosToBePlayedOver_Y_Moves", audiosToBePlayedOver_Y_Moves);
}

// ---- On request ----

void PlayAudio::Describe(Fields& fields) {
    DescribeVoice(fields);
    fields.Operation("PlayAudioFromList", &PlayAudio::PlayAudioFromList);
}
