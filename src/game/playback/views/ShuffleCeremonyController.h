#pragma once
// How the board is shuffled for all to see: the tokens fly into a bowl, are mixed, and fly to their new cells.
#include "game/playback/GridEntityView.h"

struct ShuffleCeremonyTokenTiming {
    float fixedDelayBeforeMove = 0, randomDelayBeforeMove = 0, moveDuration = 0;
    std::optional<Curve> moveCurve;  // how far a token is, at which part of its time
    ClipRef tokenMovingAnimClip;
    float TotalDuration() const { return fixedDelayBeforeMove + randomDelayBeforeMove + moveDuration; }
    void Describe(Fields& fields);
};

// On the view of the entity that has the board shuffled.
struct ShuffleCeremonyController : BaseTokenPlaybackInformation {
    std::string shuffleView;  // the look of what the tokens are mixed in
    std::string audioEventNameShuffleCeremony;
    ClipRef introAnimation, shuffleAnimation, outroAnimation;  // of that
    ShuffleCeremonyTokenTiming tokenToShuffleTimings, tokenToFinalPositionTimings;
    void Describe(Fields& fields) override;
};

// On the view of the bowl: it holds what the board holds most of.
struct ShuffleCeremonyAnimInfo : BaseTokenPlaybackInformation {
    using Counts = std::vector<std::pair<Name, int>>;            // of tokens, by match category
    std::vector<std::string> tokenRenderers;                     // parts of the view
    std::map<std::string, std::string> tokenSpritesPerCategory;  // pictures
    void Describe(Fields& fields) override;
    void UpdateTokenRenderers(GridEntityView& view, Counts counts) const;

    // The most frequent first, in turn, each as often as there are tokens; the last one fills the rest.
    static std::vector<Name> TakeTurns(Counts counts, std::size_t places);
};
