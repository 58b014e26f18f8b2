/*
 * Splits comma-separated colour text into names and joins them again, and compares the colours of
 * tokens with those of blockers. Both comparisons read the token through ColorOf; the one for
 * several colours parses the blocker's text anew at each call.
 */
#include "MatchCategories.h"

MultiMatchCategory::MultiMatchCategory(Name text) {
    // Without this return, empty text would give one empty category instead of none.
    if (text.empty()) return;
    std::string_view rest = text.ToText();
    for (std::size_t comma; (comma = rest.find(',')) != rest.npos; rest.remove_prefix(comma + 1))
        categories.push_back(rest.substr(0, comma));
    // The loop ends after the last comma, so "Red,Blue" leaves "Blue" for this line, and a
    // trailing comma adds an empty category.
    categories.push_back(rest);
}

Name MultiMatchCategory::ToName() const {
    return fmt::format("{}", fmt::join(categories | std::views::transform(&Name::ToText), ","));
}

Name MultiMatchCategory::PickRandomMatchCategory(RandomNumberProvider& random) const {
    return categories.empty() ? Name() : categories[random.Next(0, (int)categories.size())];
}

std::optional<Name> ColorOf(const GridEntityModel& model, NumericID entity) {
    auto category = model.TryGetProperty(Property::MatchCategory, entity);
    return category ? category : model.TryGetProperty(Property::SpecialMatchCategory, entity);
}

bool IsSameColor(const GridEntityModel& model, NumericID token, NumericID blocker) {
    return ColorOf(model, token) == model.TryGetProperty(Property::BlockerMatchCategory, blocker);
}

bool IsColorInMultiMatchCategory(const GridEntityModel& model, NumericID token, NumericID blocker) {
    auto color = ColorOf(model, token);
    auto colors = model.TryGetProperty(Property::BlockerMultiMatchCategory, blocker);
    return color && colors && MultiMatchCategory(*colors).ContainsMatchCategory(*color);
}
