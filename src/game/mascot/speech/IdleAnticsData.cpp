#include "IdleAnticsData.h"

std::string IdleAnticsData::PickNextAnimation() {
    std::vector<std::string> others = idleAnticAnimations;
    std::erase(others, previous);
    if (others.empty()) return idleAnticAnimations.empty() ? "" : previous;
    return previous = others[std::size_t(random.Next(int(others.size())))];
}

void IdleAnticsData::Describe(Fields& fields) {
    fields("idleAnticAnimations", idleAnticAnimations);
    fields("minDelay", minDelay);
    fields("maxDelay", maxDelay);
}
