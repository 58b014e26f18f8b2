/*
 * Loads the dialogue files in two steps: Read fetches the raw texts from the resources, and Parse
 * turns them into typed data without touching the resources. DialogueFileReader walks each file
 * item by item and gathers complaints in the same result that receives the data, so a broken entry
 * does not stop the rest.
 */
#include "DialogueFiles.h"

#include "engine/Engine.h"

static constexpr auto dialogueFolder = "DialogueData/";

DialogueFiles::Texts DialogueFiles::Read(const Resources& resources) {
    Texts texts;
    // These names are also the keys that Parse looks up, so both places must change together. An
    // unreadable file gets no entry here, which Parse later reports as missing.
    for (const char* file :
         {"dialogues", "requiredConditions", "introAnimMapping", "loopAnimMapping", "dialogueVariableValues"})
        if (auto text = resources.ReadText(std::string(dialogueFolder) + file, ".json")) texts[file] = *text;
    return texts;
}

namespace {
class DialogueFileReader {
public:
    DialogueFileReader(const DialogueFiles::Texts& texts, std::vector<std::string>& complaints)
        : texts(texts),
          complaints(complaints) {}

    // Hands over each item of a file, with its key or its number.
    template<class Item, class Take> void Each(const std::string& file, Take take) {
        const Json json = Parse(file);
        std::size_t number = 0;
        for (const auto& [key, value] : json.items()) {
            // Items of an array are named by their position from 0. The number rises before the
            // item is converted, so a broken item does not shift the places named in later
            // complaints.
            const std::string place = json.is_object() ? key : std::to_string(number++);
            try {
                // A fresh item each time, so fields absent from the JSON keep their defaults and
                // take nothing from the item before.
                Item item{};
                FromJson(value, item, {.anyCase = true});
                take(place, std::move(item));
            } catch (const DataError& error) { Complain(file, fmt::format("{}: {}", place, error.what())); }
        }
    }

private:
    Json Parse(const std::string& file) {
        auto text = texts.find(file);
        // After a complaint an empty Json goes back, so Each has nothing to hand over and needs no
        // error path of its own.
        if (text == texts.end()) return Complain(file, "it is missing"), Json();
        try {
            return ParseJson(text->second);
        } catch (const DataError& error) { return Complain(file, error.what()), Json(); }
    }
    void Complain(const std::string& file, const std::string& complaint) {
        complaints.push_back(fmt::format("{}{}.json: {}", dialogueFolder, file, complaint));
    }
    const DialogueFiles::Texts& texts;
    std::vector<std::string>& complaints;
};
}

DialogueFiles DialogueFiles::Parse(const Texts& texts) {
    DialogueFiles files;
    DialogueFileReader reader(texts, files.complaints);
    reader.Each<DialogueGroupData>("dialogues",
                                   [&](auto&, auto group) { files.dialogues.push_back(std::move(group)); });
    reader.Each<DialogueCondition>("requiredConditions", [&](const std::string& id, auto condition) {
        // The key in the file is the id, and replaces any ConditionId written inside the item.
        condition.ConditionId = id;
        files.requiredConditions.push_back(std::move(condition));
    });
    // The name is read for the map key before the assignment empties the mapping. Of two mappings
    // with one name, the later replaces the earlier.
    reader.Each<DialogueAnimationMapping>(
        "introAnimMapping", [&](auto&, auto mapping) { files.introAnimMapping[mapping.Name] = std::move(mapping); });
    reader.Each<DialogueAnimationMapping>(
        "loopAnimMapping", [&](auto&, auto mapping) { files.loopAnimMapping[mapping.Name] = std::move(mapping); });
    reader.Each<std::int64_t>("dialogueVariableValues", [&](const std::string& name, std::int64_t value) {
        files.dialogueVariableValues[name] = value;
    });
    return files;
}
