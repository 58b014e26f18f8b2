/*
 * Keeps the numbers and texts that dialogue conditions ask about and marks each condition of the
 * model as met or not. Values arrive in two ways: they are pushed in through Set and the event
 * methods, or fetched by Refresh from the registered answers. UpdateAllConditions then compares
 * them through Holds, so a value changed without that call has no effect on the conditions yet.
 */
#include "DialogueConditionsController.h"

// What is forgotten with each entry into the main menu.
static constexpr std::array eventsOfOneVisit = {
    "Level_Entry_PopUp_Closed", "Zorbels_Gift_Claimed",      "Player_Portrait_Changed", "Player_Level_Up",
    "New_Portrait_Unlocked",    "Time_On_Home_Screen",       "Recipe_Unlocked_Generic", "Player_Joined_Team",
    "Player_Created_Team",      "Player_Sent_Teammate_Life", "Side_Map_Level_Cut_Off"};

DialogueConditionsController::DialogueConditionsController(DialogueModel& dialogues) : dialogues(dialogues) {
    for (const char* name : eventsOfOneVisit) AddEvent(name);
    // This count is not in the array because it has to survive OnMainMenuEntered, which sets
    // everything in the array to 0.
    AddEvent("Home_Screen_Sessions_Since_ZG_Earned");
}

// ---- What has happened ----

void DialogueConditionsController::Set(const std::string& name, std::int64_t value) {
    // The answers are not asked first: one registered under the same name would overwrite the
    // value just set.
    numbers[name] = value;
    UpdateAllConditions(/*updateValuesFirst=*/false);
}

void DialogueConditionsController::OnPlayerLevelUp(bool hasUnlockedAvatar) {
    // Written straight into the map so that the single evaluation inside Set sees both values.
    if (hasUnlockedAvatar) numbers["New_Portrait_Unlocked"] = 1;
    Set("Player_Level_Up", 1);
}

// ---- The home screen ----

void DialogueConditionsController::OnMainMenuEntered() {
    // Nothing is evaluated here, so conditions keep their old result until the next evaluation.
    for (const char* name : eventsOfOneVisit) numbers[name] = 0;
}

void DialogueConditionsController::OnHomeScreenBootFlowComplete() {
    ++numSessions;
    timeLoiteringOnHomeScreen = 0;
    // Refresh comes before the gift is looked at, so that the decision rests on a fresh answer.
    // The evaluation at the end then need not ask again.
    Refresh();
    std::int64_t& visitsWithGift = numbers["Home_Screen_Sessions_Since_ZG_Earned"];
    // Counts home visits in a row with a gift to claim: three of them give 1, 2, 3, and the first
    // visit without one, or with the number unknown, goes back to 0.
    visitsWithGift = NumberOf("Zorbels_Gift_Claimable") == 1 ? visitsWithGift + 1 : 0;
    UpdateAllConditions(/*updateValuesFirst=*/false);
}

// The conditions are not evaluated here: the new time counts from the next evaluation on.
void DialogueConditionsController::IncreaseTimeLoiteringOnHomeScreen(float seconds) {
    timeLoiteringOnHomeScreen += seconds;
    // The fraction is cut off, so 59.9 counts as 59, but it stays in the running sum and small
    // frame times are not lost.
    numbers["Time_On_Home_Screen"] = std::int64_t(timeLoiteringOnHomeScreen);
}

void DialogueConditionsController::ResetTimeLoiteringOnHomeScreen() {
    timeLoiteringOnHomeScreen = 0;
    numbers["Time_On_Home_Screen"] = 0;
}

// ---- Evaluating ----

void DialogueConditionsController::UpdateAllConditions(bool updateValuesFirst) {
    if (updateValuesFirst) Refresh();
    for (DialogueCondition& condition : dialogues.Conditions) {
        // True when the left number is known but the variable on the right has no value. Such a
        // condition keeps its previous result, and Holds is not called, where at() would throw.
        const bool lacksValue = condition.IsValueVariable && !condition.IsStringValue && numbers.contains(condition.Key)
                                && !dialogues.VariableValues.contains(condition.StringValue);
        if (!condition.IgnoreForResolving && !lacksValue) dialogues.SetCompleted(condition, Holds(condition));
    }
}

void DialogueConditionsController::Refresh() {
    auto ask = [](const std::string& name, const Number& answer, std::map<std::string, std::int64_t>& values) {
        Guard(name.c_str(), [&] {
            // An answer without a value removes the old one instead of leaving it stale. A number
            // condition on that name then fails, and one that compares with it as a variable is
            // passed over.
            if (auto value = answer())
                values[name] = *value;
            else
                values.erase(name);
        });
    };
    for (const auto& [name, answer] : numberAnswers) ask(name, answer, numbers);
    for (const auto& [name, answer] : valueAnswers) ask(name, answer, dialogues.VariableValues);
    for (const auto& [name, answer] : textAnswers) Guard(name.c_str(), [&] { texts[name] = answer(); });
}

// An unknown name makes the condition false whatever the comparator: even "!=" does not hold for a
// number that was never set.
bool DialogueConditionsController::Holds(const DialogueCondition& condition) const {
    if (condition.IsStringValue) {
        auto text = texts.find(condition.Key);
        return text != texts.end() && text->second == condition.StringValue;
    }
    auto number = numbers.find(condition.Key);
    if (number == numbers.end()) return false;
    // The variable must exist here, which UpdateAllConditions makes sure of before it calls.
    const std::int64_t right =
        condition.IsValueVariable ? dialogues.VariableValues.at(condition.StringValue) : condition.IntValue;
    return EvaluateComparison(condition.Comparator, number->second, right);
}

// Both spellings of a two-sign comparator are taken, so "=>" with 3 and 2 is true just like ">=".
// An unknown comparator is false.
bool DialogueConditionsController::EvaluateComparison(const std::string& comparator, std::int64_t left,
                                                      std::int64_t right) {
    if (comparator == ">=" || comparator == "=>") return left >= right;
    if (comparator == "<=" || comparator == "=<") return left <= right;
    if (comparator == "=" || comparator == "==") return left == right;
    if (comparator == "!=") return left != right;
    if (comparator == "<") return left < right;
    if (comparator == ">") return left > right;
    return false;
}

// An empty result means unknown, which is not the same as 0.
std::optional<std::int64_t> DialogueConditionsController::NumberOf(const std::string& name) const {
    auto number = numbers.find(name);
    return number == numbers.end() ? std::nullopt : std::optional(number->second);
}

// Gives one line for each value, numbers first and texts in quotes; the model's VariableValues are
// not part of it.
std::string DialogueConditionsController::ToText() const {
    std::string text;
    for (const auto& [name, number] : numbers) text += fmt::format("{} = {}\n", name, number);
    for (const auto& [name, value] : texts) text += fmt::format("{} = \"{}\"\n", name, value);
    return text;
}

// Collects the names a condition may use as its key. The valueAnswers are left out because they
// fill the right-hand side, and numbers is not searched, so a name known only from a call of Set
// does not appear.
std::set<std::string> DialogueConditionsController::Names() const {
    std::set<std::string> names = events;
    for (const auto& [name, answer] : numberAnswers) names.insert(name);
    for (const auto& [name, answer] : textAnswers) names.insert(name);
    return names;
}
