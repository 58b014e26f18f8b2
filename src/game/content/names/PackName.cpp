/*
 * Splits pack names into permutations and designations, and decides whether two sets of either fit
 * together. One table of categories drives both the parsing and the comparison of permutations, so
 * its order must be that of the leading parts of a name. Names and requests are put in upper case
 * when they are parsed, because the comparisons are exact. Matching works both ways: a wildcard or
 * a number may stand on either side.
 */
#include "PackName.h"

#include <charconv>

// ---- For which devices ----

struct PermutationCategory {
    // A pointer to a member, so that one loop can fill or compare all the fields of a
    // PermutationSet.
    std::string PermutationSet::* permutation;
    std::string universalName;  // one of the names, which suits every device; versions have none
    std::set<std::string> names;
};

static const std::vector<PermutationCategory>& PermutationCategories() {  // in the order of a pack's name
    static const std::vector<PermutationCategory> categories = {
        {&PermutationSet::Version, "", {"V1"}},
        {&PermutationSet::Platform, "ALL", {"IOS", "ANDROID", "WINDOWS", "OSX", "ALL"}},
        {&PermutationSet::Quality, "ANY", {"HI", "ME", "LO", "ANY"}},
        {&PermutationSet::Locale,
         "UNI",
         {"EN", "FR", "IT", "DE", "ES", "ES419", "PTBR", "RU", "KO", "JA", "ZHHANS", "ZHHANT", "UNI"}},
    };
    return categories;
}

// Each category must agree by itself, through equal names or a universal one on either side:
// ANDROID fits ALL but not IOS.
bool PermutationSet::CompatibleWith(const PermutationSet& other) const {
    return std::ranges::all_of(PermutationCategories(), [&](const PermutationCategory& category) {
        const std::string &own = this->*category.permutation, &others = other.*category.permutation;
        return own == others || own == category.universalName || others == category.universalName;
    });
}

// ---- What it holds ----

struct LevelRange {
    int first = 0, last = 0;
};

// The end is checked because from_chars stops at the first character that doesn't belong to a
// number: "30TO40" would otherwise pass as 30. Empty text and numbers too large for an int give
// nothing too.
static std::optional<int> WholeNumber(std::string_view text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

static std::optional<LevelRange> TryParseRange(std::string_view range) {
    for (std::string_view splitter : {"TO", "-"}) {
        std::size_t place = range.find(splitter);
        // A dash at the very end does not count as a splitter, so "5-" gives nothing and logs
        // nothing.
        if (place == range.npos || place + 1 == range.size()) continue;
        auto first = WholeNumber(range.substr(0, place)), last = WholeNumber(range.substr(place + splitter.size()));
        if (first && last) return LevelRange{*first, *last};
        Log(LogLevel::Error, fmt::format("range string {} contains splitter {} but cannot parse 2 integers from the "
                                         "strings on either side",
                                         range, splitter));
        return std::nullopt;
    }
    // A lone number is a range of one: "37" becomes 37 to 37.
    auto number = WholeNumber(range);
    return number ? std::optional(LevelRange{*number, *number}) : std::nullopt;
}

static bool IsWildcard(const std::string& designation) { return designation == "*" || designation == "**"; }

// "#37" and "1-100", or "DAY#3" and "DAY1-7"
static bool HoldsNumber(const std::string& range, const std::string& numbercard) {
    // What stands before the '#' must be the same in both, and the rest must overlap. For "DAY#3"
    // and "DAY1-7" start is 3, and 3 lies within 1 to 7. The wanted part may be a range itself:
    // "#30-40" fits "1-30".
    std::size_t start = numbercard.find('#');
    if (range.size() <= start || !range.starts_with(numbercard.substr(0, start))) return false;
    auto held = TryParseRange(std::string_view(range).substr(start));
    auto wanted = TryParseRange(std::string_view(numbercard).substr(start + 1));
    return held && wanted && wanted->first <= held->last && wanted->last >= held->first;
}

bool DesignationList::CompatibleWith(const DesignationList& other) const {
    auto isOpen = [](const DesignationList& list) {
        return !list.Designations.empty() && list.Designations.back() == "**";
    };
    const std::size_t own = Designations.size(), others = other.Designations.size();
    // With unequal lengths the shorter list must end in "**". So "RECIPES_**" does not fit
    // "RECIPES", as it asks for at least one more designation.
    if ((own < others && !isOpen(*this)) || (others < own && !isOpen(other))) return false;

    // Leaves out the place of the final "**": "RECIPES_**" against a list of three compares min(2,
    // 3) - 1 = 1 designation. This can't go below 0, since an empty list has already failed
    // against an open one.
    const std::size_t compared = std::min(own, others) - (isOpen(*this) || isOpen(other));
    for (std::size_t i = 0; i < compared; ++i) {
        const std::string &a = Designations[i], &b = other.Designations[i];
        // A '#' on one side only settles the result here, so "*" does not fit "#37". With a '#' on
        // both sides the texts must be equal.
        if (a.contains('#') != b.contains('#')) return a.contains('#') ? HoldsNumber(b, a) : HoldsNumber(a, b);
        if (a != b && !IsWildcard(a) && !IsWildcard(b)) return false;
    }
    return true;
}

// ---- Names and requests ----

std::optional<PackUtils::PackName> PackUtils::GetPermutationsAndDesignationsFromPackName(const std::string& packName) {
    std::vector<std::string> parts = Split(ToUpper(packName), "_");
    const auto& categories = PermutationCategories();
    // Beyond the permutations there must be at least one designation.
    if (parts.size() <= categories.size()) return std::nullopt;
    PackName name;
    for (std::size_t i = 0; i < categories.size(); ++i) {
        if (!categories[i].names.contains(parts[i])) return std::nullopt;
        name.Permutations.*categories[i].permutation = parts[i];
    }
    name.Designations.Designations.assign(parts.begin() + int(categories.size()), parts.end());
    return name;
}

DesignationList RequestUtils::ParseContentRequest(std::string request) {
    // Must go before the splitting, or it would stay in the last designation and "**?" would not
    // count as a wildcard.
    if (request.ends_with('?')) request.pop_back();  // marks content that may not exist yet
    return {Split(ToUpper(request), "_")};
}
