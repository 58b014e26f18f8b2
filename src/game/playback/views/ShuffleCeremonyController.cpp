/*
 * Describes the settings of the shuffle and chooses which tokens the bowl shows.
 * UpdateTokenRenderers has TakeTurns deal the categories out by their counts, then puts the
 * picture of each into the part of the same index.
 */
#include "ShuffleCeremonyController.h"

void ShuffleCeremonyTokenTiming::Describe(Fields& fields) {
    fields("fixedDelayBeforeMove", fixedDelayBeforeMove);
    fields("randomDelayBeforeMove", randomDelayBeforeMove);
    fields("moveDuration", moveDuration);
    fields("moveCurve", moveCurve);
    fields("tokenMovingAnimClip", tokenMovingAnimClip);
}

void ShuffleCeremonyController::Describe(Fields& fields) {
    fields("shuffleView", shuffleView);
    fields("audioEventNameShuffleCeremony", audioEventNameShuffleCeremony);
    fields("introAnimation", introAnimation);
    fields("shuffleAnimation", shuffleAnimation);
    fields("outroAnimation", outroAnimation);
    fields("tokenToShuffleTimings", tokenToShuffleTimings);
    fields("tokenToFinalPositionTimings", tokenToFinalPositionTimings);
}

void ShuffleCeremonyAnimInfo::Describe(Fields& fields) {
    fields("tokenRenderers", tokenRenderers);
    fields("tokenSpritesPerCategory", tokenSpritesPerCategory);
}

std::vector<Name> ShuffleCeremonyAnimInfo::TakeTurns(Counts counts, std::size_t places) {
    std::erase_if(counts, [](auto& each) { return each.second < 1; });
    // Stable, so categories with equal counts keep the order the caller gave them.
    std::ranges::stable_sort(counts, std::greater(), &std::pair<Name, int>::second);
    std::vector<Name> taken;
    for (std::size_t turn = 0; !counts.empty() && taken.size() < places;) {
        turn %= counts.size();
        taken.push_back(counts[turn].first);
        // After an erase the next category has moved to this turn, so the turn stays. A with 3 and
        // B with 1 on six places gives A, B, A, A, A, A: the last one is kept and goes on below
        // zero.
        if (--counts[turn].second < 1 && counts.size() > 1)
            counts.erase(counts.begin() + std::ptrdiff_t(turn));
        else
            ++turn;
    }
    return taken;
}

void ShuffleCeremonyAnimInfo::UpdateTokenRenderers(GridEntityView& view, Counts counts) const {
    auto categories = TakeTurns(std::move(counts), tokenRenderers.size());
    // Without any counts there are no categories, and the parts keep their pictures, as does one
    // whose category has no sprite.
    for (std::size_t i = 0; i < categories.size(); ++i)
        if (auto sprite = tokenSpritesPerCategory.find(categories[i].ToText()); sprite != tokenSpritesPerCategory.end())
            view.SetPicture(tokenRenderers[i], sprite->second);
}
