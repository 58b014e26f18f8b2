/*
 * Reads a comma-separated text into conditions, writes it back, and tests the list against values
 * fetched through a callback. FromText hands each part to ReadAnimatorCondition, and Hold asks for
 * one value per condition, stopping at the first that fails.
 */
#include "AnimatorConditions.h"

bool AnimatorConditions::Hold(const std::function<double(const std::string& parameter)>& valueOf) const {
    return std::ranges::all_of(all, [&](const Condition& condition) {
        double actual = valueOf(condition.parameter);
        if (std::isnan(actual)) return false;  // it would pass for equal to anything
        char comparison = actual < condition.value ? '<' : actual > condition.value ? '>' : '=';
        // A negated sign means its opposite: "!stars<3" with 3 stars compares as '=', which is not
        // '<', so it holds.
        return (comparison == condition.comparison) != condition.isNegated;
    });
}

bool AnimatorConditions::Mention(const std::string& parameter) const {
    return std::ranges::count(all, parameter, &Condition::parameter) > 0;
}

std::string AnimatorConditions::ToText() const {
    std::string text;
    // A bare name does not come back as it was written: "isOn" is stored negated and gives
    // "!isOn=0", which reads as the same condition.
    for (auto& [parameter, comparison, isNegated, value] : all)
        text += fmt::format("{}{}{}{}{}", text.empty() ? "" : ", ", isNegated ? "!" : "", parameter, comparison, value);
    return text;
}

static AnimatorConditions::Condition ReadAnimatorCondition(std::string text) {
    AnimatorConditions::Condition condition;
    condition.isNegated = text.starts_with('!');
    if (condition.isNegated) text.erase(0, 1);
    std::size_t sign = text.find_first_of("=<>");
    condition.parameter = Trimmed(text.substr(0, sign));
    // The second test refuses "stars!=3", whose name would be "stars!"; it has to be written
    // "!stars=3".
    if (condition.parameter.empty() || condition.parameter.contains('!'))
        throw DataError("expected conditions like \"isOn, !isLocked, stars=3, time>0.5\"");
    if (sign == text.npos) {
        condition.isNegated = !condition.isNegated;  // "isOn" is "!isOn=0"
    } else {
        condition.comparison = text[sign];
        ReadKey(Trimmed(text.substr(sign + 1)), &condition.value, fieldType<double>);
    }
    return condition;
}

AnimatorConditions AnimatorConditions::FromText(const std::string& text) {
    AnimatorConditions conditions;
    // An empty part would be refused for want of a name, but an empty text is a valid, empty list.
    if (text.empty()) return conditions;
    for (const std::string& part : Split(text, ",")) conditions.all.push_back(ReadAnimatorCondition(Trimmed(part)));
    return conditions;
}
