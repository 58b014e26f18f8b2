#pragma once
#include "DialogueModel.h"
#include "game/menu/services/IDialogueConditions.h"

// Describes the player's situation in named variables, and evaluates the conditions that compare them.  A feature
// connects its answers in its start-up step, after the row CreateDialogueProvider:
//
//     startup.Get<DialogueConditionsController>().AddNumber("Player_In_Team", [&] { return bool(clan.Current()); });
class DialogueConditionsController : public IDialogueConditions {
public:
    explicit DialogueConditionsController(DialogueModel& dialogues);

    // ---- Variables that are asked for at each refresh.  Without an answer no condition on them holds ----
    using Number = std::function<std::optional<std::int64_t>()>;
    using Text = std::function<std::string()>;
    void AddNumber(const std::string& name, Number answer) { numberAnswers[name] = std::move(answer); }
    void AddText(const std::string& name, Text answer) { textAnswers[name] = std::move(answer); }
    void AddValue(const std::string& name, Number answer) {
        valueAnswers[name] = std::move(answer);
    }  // to compare with

    // ---- Variables that record what has happened ----
    // Declared in the start-up step of the feature that sets them, so that conditions nobody fulfils are found.
    void AddEvent(const std::string& name) { events.insert(name); }
    // The conditions are evaluated at once.
    void Set(const std::string& name, std::int64_t value) override;
    void OnLevelSelectPopupOpened() override { Set("Level_Entry_PopUp_Closed", 0); }
    void OnLevelSelectPopupClosed() override { Set("Level_Entry_PopUp_Closed", 1); }
    void OnZorbelsGiftClaimed() override { Set("Zorbels_Gift_Claimed", 1); }
    void OnPlayerLevelUp(bool hasUnlockedAvatar) override;

    // ---- The home screen ----
    void OnMainMenuEntered();             // forgets most of what has happened
    void OnHomeScreenBootFlowComplete();  // after DialogueProvider::NewHomeScreenSession
    void IncreaseTimeLoiteringOnHomeScreen(float seconds);
    void ResetTimeLoiteringOnHomeScreen();

    void UpdateAllConditions(bool updateValuesFirst);
    bool IsFirstHomeScreenSession() const { return numSessions == 1; }
    std::optional<std::int64_t> NumberOf(const std::string& name) const;
    std::string ToText() const;           // all variables, for testers
    std::set<std::string> Names() const;  // of all variables that somebody sets

    static constexpr std::array Comparators = {">=", "=>", "<=", "=<", "=", "==", "!=", "<", ">"};
    static bool EvaluateComparison(const std::string& comparator, std::int64_t left, std::int64_t right);

private:
    void Refresh();
    bool Holds(const DialogueCondition& condition) const;

    DialogueModel& dialogues;
    std::map<std::string, std::int64_t> numbers;
    std::map<std::string, std::string> texts;
    std::map<std::string, Number> numberAnswers, valueAnswers;
    std::map<std::string, Text> textAnswers;
    std::set<std::string> events;
    int numSessions = 0;  // visits to the home screen in this run
    float timeLoiteringOnHomeScreen = 0;
};
