#pragma once
#include "WordSet.h"
#include "packages/services/ServiceManager.h"

ENUM(FilterMode, Regular = 1, Chat = 2);  // names and descriptions; chat messages

// Checks and masks what players write.  A text that they type is refused when it `Contains` something or
// `ContainsPhoneNumbers`.  Until the word lists are loaded, nothing is found.
class ProfanityFilterService : public IService {
public:
    ProfanityFilterService(BadWordLists lists, BadWordFilterSettings settings)
        : shipped(std::move(lists)),
          settings(std::move(settings)) {}

    Task<> InitialiseAsync(std::string language);  // loads the lists
    // Lists from the server, by the culture or the name of a source, in place of that source's own.
    Task<> UpdateSourcesAsync(std::map<std::string, std::vector<std::string>> sourceValues);
    Task<> ResetSourcesAsync();  // the shipped lists again

    bool Contains(FilterMode mode, std::string_view input) const;
    bool ContainsPhoneNumbers(std::string_view input) const;
    std::string ReplaceAll(FilterMode mode, std::string_view input) const;  // "*" for each character; numbers stay

    // Words within longer words count too.  For languages that put no space between words.
    void EnableAggressiveCheck() { aggressiveCheck = true; }
    void DisableAggressiveCheck() { aggressiveCheck = false; }
    bool IsCheckAggressive() const { return aggressiveCheck; }

private:
    using WordSets = std::map<FilterMode, std::shared_ptr<const WordSet>>;
    static WordSets MakeWordSets(const BadWordLists& lists, const BadWordFilterSettings& settings);
    Task<> Load();
    std::vector<TextSpan> Find(FilterMode mode, std::string_view validInput) const;

    const BadWordLists shipped;
    const BadWordFilterSettings settings;
    std::map<std::string, std::vector<std::string>> custom;
    WordSets wordSets;
    int loads = 0;
    bool aggressiveCheck = false;
};
