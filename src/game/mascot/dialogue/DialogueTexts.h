#pragma once
#include "base/Base.h"

// The words of the mascot's speeches.  They may name facts between braces, "Well done, {PlayerName}!", and a feature
// adds what it knows in its start-up step:
//
//     Project().DialogueProvider->Texts.Add("ActiveEventName", [&event] { return event.LocalisedTitle(); });
class DialogueTexts {
public:
    using Values = std::map<std::string, std::string>;
    void Add(const std::string& name, std::function<std::string()> value);
    // One that a player has given.  An empty one, or one that the fonts cannot draw, is replaced.
    void AddName(const std::string& name, const std::string& replacementKey, std::function<std::string()> value);
    void AddLevels(const std::string& name,
                   std::function<int()> count);  // and the word for them, {LevelPluralOrSingular}

    std::string GetDialogueText(const std::string& dialogueId) const;  // localised and filled

private:
    std::map<std::string, std::function<void(Values& values)>> fillers;
};
