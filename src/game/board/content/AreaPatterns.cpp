/*
 * Reads the named area patterns and looks them up by name, with the first match or null as the
 * answer.
 */
#include "AreaPatterns.h"

AreaPatternData::AreaPatternData(const Json& json, Complaints& complaints) {
    complaints.Collect("AreaPatterns", [&] { FromJson(json, Patterns, complaints.Style("AreaPatterns")); });
    for (const AreaPattern& pattern : Patterns)
        if (TryGet(pattern.Name) != &pattern)
            complaints.Add("AreaPatterns", "there are two patterns \"" + pattern.Name.ToText() + "\"");
}

const AreaPattern* AreaPatternData::TryGet(Name name) const {
    auto found = std::ranges::find(Patterns, name, &AreaPattern::Name);
    return found == Patterns.end() ? nullptr : &*found;
}
