#pragma once
// Colours of tokens and blockers.
#include "GridEntityModel.h"
#include "base/RandomNumberProvider.h"

// Several colours in one text, "Red,Blue".  Nothing is trimmed.
class MultiMatchCategory {
public:
    explicit MultiMatchCategory(Name text);
    Name ToName() const;
    const std::vector<Name>& Categories() const { return categories; }
    bool ContainsMatchCategory(Name category) const { return Contains(categories, category); }
    bool RemoveMatchCategory(Name category) { return EraseFirst(categories, category); }  // its first occurrence
    Name PickRandomMatchCategory(RandomNumberProvider& random) const;                     // "" when there is none

private:
    std::vector<Name> categories;
};

// The colour of a token: its MatchCategory, or that of a special.
std::optional<Name> ColorOf(const GridEntityModel& model, NumericID entity);
bool IsSameColor(const GridEntityModel& model, NumericID token, NumericID blocker);
bool IsColorInMultiMatchCategory(const GridEntityModel& model, NumericID token, NumericID blocker);
