/*
 * Turns a dialogue's id into localised text with its braces filled. Features register a filler for
 * each name; GetDialogueText runs the fillers that the text asks for, gathers their results in a
 * map of its own, and then puts them in place. A fact is thus worked out when a text needs it, not
 * when it is added.
 */
#include "DialogueTexts.h"

#include "engine/Engine.h"
#include "game/framework/text/LocalisationUtils.h"

void DialogueTexts::Add(const std::string& name, std::function<std::string()> value) {
    // A second filler under the same name replaces the first. What `value` refers to has to live
    // as long as the filler does.
    fillers[name] = [=](Values& values) { values[name] = value(); };
}

void DialogueTexts::AddName(const std::string& name, const std::string& replacementKey,
                            std::function<std::string()> value) {
    Add(name, [=] {
        const std::string given = value();
        const bool canBeShown = !given.empty() && Engine::Current().texts.CanDraw(given, {});
        return canBeShown ? TextShaper::Literal(given) : LocalisationUtils::GetLocalisedTextFromKey(replacementKey);
    });
}

void DialogueTexts::AddLevels(const std::string& name, std::function<int()> count) {
    fillers[name] = [=](Values& values) {
        const int levels = std::max(count(), 0);
        values[name] = std::to_string(levels);
        // Set along with the count, so a text gets this word only if it names the count, too. With
        // two counts in one text, the later one decides it.
        values["LevelPluralOrSingular"] =
            LocalisationUtils::GetLocalisedTextFromKey(levels == 1 ? "Info[Level]" : "Info[Levels]");
    };
}

// In one pass, so that braces in a player's name stay as they are.
std::string DialogueTexts::GetDialogueText(const std::string& dialogueId) const {
    const std::string text = LocalisationUtils::GetLocalisedTextFromKey(dialogueId);
    const std::vector<std::string> names = LocalisationUtils::ExtractParamsFromText(text);
    Values values;
    for (const std::string& name : names)
        if (auto filler = fillers.find(name); filler != fillers.end())
            Guard(name.c_str(), [&] { filler->second(values); });

    std::string filled;
    std::size_t done = 0;
    for (const std::string& name : names) {
        // The search starts behind the last filling, so names have to come in the order of the
        // text. In "Hi {A}!" with "Bo" for A, place is 3 and done becomes 3 + 1 + 2 = 6, which
        // leaves "!". A name without a value keeps its braces.
        const std::size_t place = text.find("{" + name + "}", done);
        if (place == text.npos || !values.contains(name)) continue;
        filled += text.substr(done, place - done) + values[name];
        done = place + name.size() + 2;
    }
    return filled + text.substr(done);
}
