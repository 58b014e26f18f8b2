#pragma once
// Names of content packs.  Such a name says for which devices the pack is built and then what it holds, the most
// general first: V1_ANDROID_HI_EN_MATCH_LEVELS_1-100.  Whoever needs content asks for the second half alone, with
// wildcards: "MATCH_DATA", "MATCH_LEVELS_#37", "RECIPES_**".
#include "base/Base.h"

// For which devices a pack is built, or what a device is.
struct PermutationSet {
    std::string Version = "V1", Platform = "ALL", Quality = "ANY", Locale = "UNI";  // these three suit every device

    bool CompatibleWith(const PermutationSet& other) const;
    bool operator==(const PermutationSet&) const = default;
};

// What a pack holds, or what is asked for.
struct DesignationList {
    std::vector<std::string> Designations;

    // "*" stands for one designation, a final "**" for one or more, and "#37" for each range that holds the level:
    // "1-100", "30TO40".  A number decides alone: what follows it is not compared.
    bool CompatibleWith(const DesignationList& other) const;
    bool operator==(const DesignationList&) const = default;
};

namespace PackUtils {
struct PackName {
    PermutationSet Permutations;
    DesignationList Designations;
    bool operator==(const PackName&) const = default;
};
std::optional<PackName> GetPermutationsAndDesignationsFromPackName(const std::string& packName);
}

namespace RequestUtils {
DesignationList ParseContentRequest(std::string request);
}
