/*
 * Turns the JSON of a chapter into tutorials with ready-made steps. Load reads the file and hands
 * it to Parse, which has CreateTutorial build the tutorials one by one; Create makes the steps by
 * looking up their class in the type table and filling its fields. Mistakes travel upwards as
 * DataError, gaining the place on the way, until Parse turns them into a complaint and goes on
 * with the next tutorial.
 */
#include "TutorialLibrary.h"

#include "engine/Engine.h"
#include "game/tutorial/TutorialController.h"

// The default for actions that do not wait: Do runs, and the routine ends without a pause.
Routine ITutorialAction::Invoke(Ref<TutorialController> tutorials) {
    Do(*tutorials);
    co_return;
}

// The numbers by which files may name a kind.  Kinds that came later have a name only.
ENUM(TutorialPrerequisiteType, Always, EnteredScene, IsTutorialCompleted, IsIntroHeraldCompleted,
     IsRequiredLevelComplete, WaitForObject, InTutorialGroup, IsRecipeEventInExpectedState, WaitForHomeTab,
     WaitForEventState, WaitForRequestToPlay, MigrationCheck, GameMode, IsWinStreakActive, IsOnMainMenuTabOfType,
     HasCompletedKitchenSetsOfCount);
// The numbers follow from the position, counted from 0, so putting a new kind in between would
// change what the numbers in files mean.
ENUM(TutorialActionType, AnnotatedDoubleTap, AnnotatedSwipe, AnnotatedTap, DismissAnnotated, HighlightObject,
     PressButton, RemoveAllHighlights, ShowPrompt, HidePrompt, UnHighlightObject, WaitForMove, WaitForButtonPress,
     WaitForGameEvent, WaitForSeconds, WaitForTap, ShowArrow, DismissArrow, DismissAllArrows, BlockBoardInput,
     DismissBlockBoardInput, OpenPopup, WaitOnInputField, WaitForObject, ClosePopup, BlockMainMenuInput,
     UnblockMainMenuInput, HideObject, ShowHiddenObject, ChangeZorbelAnimation, StartFocusedDialogue, EnableButton,
     DisableButton, TriggerFtueStep, JumpToIndex, EnableTabButtonsDuringTutorial, EnableMainSettingsMenuDuringTutorial,
     WaitForHomeTab, WaitForKitchenCustomizationEvent, WaitForTabIndexChange, ToggleKitchenCustomizationButtons,
     MoveToHomeTab, MainMenuToggleScroll, ToggleScrollListScrolling, WaitForSecondsEOCOnly, WaitForVisibleObject,
     JumpToIndexBasedOnAgeGate, BlockDragScroll);

namespace {
struct RawStep {
    // A step without a type gets the kind with the number 0.
    std::string type = "0";
    // This stays raw until the class of the step is known, because that class decides which
    // parameters there are.
    Json data;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("data", data);
    }
};

struct RawTutorial {
    std::string tutorialID;
    std::vector<RawStep> prerequisites, actions;
    void Describe(Fields& fields) {
        fields("tutorialID", tutorialID);
        fields("prerequisites", prerequisites);
        fields("actions", actions);
    }
};

struct RawTutorialLibrary {
    // The tutorials are kept as JSON and converted singly, so that a mistake in one does not cost
    // the others.
    std::vector<Json> tutorials;
    void Describe(Fields& fields) { fields("tutorials", tutorials); }
};
}

// By its number or its name in any letter case.
template<class Type> static std::string NameOfKind(const std::string& written) {
    // For actions, "2" and "annotatedtap" both give "AnnotatedTap". A name that is not in the list
    // is returned as written, so that a kind known to the type table alone can still be found.
    const auto& [names, values] = NamesOf(Type());
    for (std::size_t i = 0; i < names.size(); ++i)
        if (EqualsIgnoringCase(names[i], written) || std::to_string(values[i]) == written) return names[i];
    return written;
}

template<class Step, class Type> static std::vector<std::unique_ptr<Step>>
Create(const std::vector<RawStep>& raw, const char* kind, const TutorialLibrary::Complain& complain) {
    std::vector<std::unique_ptr<Step>> steps;
    for (const RawStep& each : raw) {
        const std::string name = NameOfKind<Type>(each.type);
        // A failing step ends the loop by throwing, so the number of steps made so far is the
        // index of this one.
        const std::string place = fmt::format("{} {}, {}: ", kind, steps.size(), name);
        try {
            std::unique_ptr<Described> made = Types::All().Create(fmt::format("Vantrel.Tutorial.{}.{}", kind, name));
            steps.emplace_back(&dynamic_cast<Step&>(*made));
            // The list owns the step from the line above on; without the release it would be
            // deleted twice.
            made.release();
            auto passOver = [&](const std::string& key) { complain(place + "there is no parameter " + key); };
            // A step without data keeps the defaults of its class.
            if (!each.data.is_null()) FromJson(each.data, *steps.back(), {.anyCase = true, .unknown = passOver});
        } catch (const DataError& error) { throw DataError(place + error.what()); }
    }
    return steps;
}

static std::shared_ptr<TutorialModel> CreateTutorial(const Json& json, const TutorialLibrary::Complain& complain) {
    RawTutorial raw;
    FromJson(json, raw, {.anyCase = true});
    auto tutorial = std::make_shared<TutorialModel>();
    tutorial->TutorialID = raw.tutorialID;
    // An empty ID is refused because TutorialController takes an empty current ID to mean that
    // there is none.
    if (raw.tutorialID.empty()) throw DataError("there is no tutorialID");
    tutorial->Prerequisites =
        Create<ITutorialPrerequisite, TutorialPrerequisiteType>(raw.prerequisites, "Prerequisite", complain);
    tutorial->Actions = Create<ITutorialAction, TutorialActionType>(raw.actions, "Action", complain);
    return tutorial;
}

TutorialLibrary TutorialLibrary::Parse(const std::string& text, const std::string& file, const Complain& complain) {
    TutorialLibrary library;
    RawTutorialLibrary raw;
    try {
        FromJson(ParseJson(text), raw, {.anyCase = true});
    } catch (const DataError& error) { complain(fmt::format("{}: {}", file, error.what())); }
    for (const Json& json : raw.tutorials) {
        auto complainHere = [&](const std::string& complaint) {
            // The reference points into the vector, so its distance from the first element is the
            // tutorial's index, counted from 0.
            complain(fmt::format("{}: tutorial {}: {}", file, &json - raw.tutorials.data(), complaint));
        };
        try {
            library.Add(CreateTutorial(json, complainHere));
        } catch (const DataError& error) { complainHere(error.what()); }
    }
    return library;
}

TutorialLibrary TutorialLibrary::Load(const std::string& chapter) {
    const std::string file = "Tutorials/" + chapter;
    auto text = Engine::Current().resources.ReadText(file, ".json");
    if (!text) return Log(LogLevel::Warn, "Could not load tutorial file " + file), TutorialLibrary();
    return Parse(*text, file, [](const std::string& complaint) { Log(LogLevel::Error, complaint); });
}
