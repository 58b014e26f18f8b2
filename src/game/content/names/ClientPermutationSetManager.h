#pragma once
#include "PackName.h"
#include "QJClientQualityResolver.h"

// What this device is, in the terms of pack names.  Packs for other devices do not enter the catalogue.
class ClientPermutationSetManager : public Tracked {
public:
    explicit ClientPermutationSetManager(const QJClientQualityResolver& quality)
        : ActivePermutations{.Platform = "ANDROID",
                             .Quality = std::array{"HI", "ME", "LO"}[std::size_t(quality.GetClientQuality())],
                             .Locale = "EN"} {}  // for every language: texts come by themselves

    const PermutationSet ActivePermutations;
};
