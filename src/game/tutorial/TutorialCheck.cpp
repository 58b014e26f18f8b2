/*
 * Checks the tutorial files against the screens, the texts and the levels, and gathers complaints
 * instead of stopping at the first. CheckTutorials joins the text of the screen files, then lets
 * CheckChapter parse the chapters and look at the fields of their steps, and last lets CheckLevel
 * compare levels with chapters. One TutorialCheck carries the screens and the complaints through
 * these passes.
 */
#include "TutorialCheck.h"

#include "TutorialLibrary.h"
#include "engine/Engine.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/tutorial/guidance/ObjectRequest.h"

namespace {
struct TutorialCheck {
    const Resources& resources;
    std::string screens = {};  // the texts of all
    std::vector<std::string> complaints = {};

    // Rows of a list add their number, or an id behind "_", to the key that their screen has.
    bool IsThere(const std::string& key) const {
        auto isKey = [this](const std::string& text) { return screens.contains("\"" + text + "\""); };
        // With a "#" the search has an opening quote but no closing one: "Cell#" looks for "Cell
        // at the start of a quoted text, which "Cell7" and "CellFrame" both satisfy.
        if (std::size_t wildcard = key.find('#'); wildcard != key.npos)
            return screens.contains("\"" + key.substr(0, wildcard));
        return isKey(key) || isKey(key.substr(0, key.find_last_not_of("0123456789") + 1))
               || isKey(key.substr(0, key.rfind('_') + 1));
    }
    void CheckField(const Field& field, const std::string& place) {
        if (field.type == &fieldType<ObjectRequest>) {
            const std::string& key = static_cast<ObjectRequest*>(field.value)->Key();
            if (!IsThere(key)) complaints.push_back(fmt::format("{}: no screen has \"{}\"", place, key));
        } else if (std::string_view(field.name) == "TextID") {
            const std::string& key = *static_cast<std::string*>(field.value);
            // The lookup counts as failed when it gives the key back, so a text that equals its
            // own key is reported too.
            if (LocalisationUtils::GetLocalisedTextFromKey(key) == key)
                complaints.push_back(fmt::format("{}: there is no English text for {}", place, key));
        }
    }
    void CheckSteps(const auto& steps, const std::string& place) {
        for (std::size_t i = 0; i < steps.size(); ++i)
            for (const Field& field : Fields(*steps[i]).fields) CheckField(field, fmt::format("{} {}", place, i));
    }
    void CheckChapter(const std::string& file) {
        auto complain = [this](const std::string& complaint) { complaints.push_back(complaint); };
        // What players' games only warn about, in lessons from outside, is a mistake in ours.
        LogSink log = SetLogSink([&](LogLevel, const std::string& text) { complain(file + ": " + text); });
        auto library = TutorialLibrary::Parse(resources.ReadText(file, ".json").value_or(""), file, complain);
        SetLogSink(log);
        for (auto& tutorial : library) {
            CheckSteps(tutorial->Prerequisites, fmt::format("{}: {}: prerequisite", file, tutorial->TutorialID));
            CheckSteps(tutorial->Actions, fmt::format("{}: {}: action", file, tutorial->TutorialID));
        }
    }
    void CheckLevel(const std::string& file) {
        // The text is searched, not parsed: it matches this exact spelling, without a space after
        // the colon.
        if (!resources.ReadText(file, ".json").value_or("").contains("\"hasTutorial\":true")) return;
        const std::string name = std::filesystem::path(file).filename();
        const std::string chapter = "Tutorials/" + name;
        const auto text = resources.ReadText(chapter, ".json");
        // Complaints are dropped here because CheckChapter reports the mistakes of chapters. The
        // level "Levels/Soup" needs a tutorial with the ID "Soup" in "Tutorials/Soup".
        if (!text || !TutorialLibrary::Parse(*text, chapter, [](auto&) {}).TryGet(name))
            complaints.push_back(fmt::format("{} has a tutorial, but {} has none of its name", file, chapter));
    }
};
}

std::vector<std::string> CheckTutorials(const Resources& resources) {
    // The screens have to be read before the first chapter, since IsThere searches their joined
    // text.
    TutorialCheck check{resources};
    for (const std::string& screen : resources.List("", ".xml"))
        check.screens += resources.ReadText(screen, ".xml").value_or("");
    for (const std::string& chapter : resources.List("Tutorials", ".json")) check.CheckChapter(chapter);
    for (const std::string& level : resources.List("Match/Data/Levels", ".json")) check.CheckLevel(level);
    // A member is not moved out on return by itself; without the move the list would be copied.
    return std::move(check.complaints);
}
