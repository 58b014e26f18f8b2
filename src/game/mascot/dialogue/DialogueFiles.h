#pragma once
#include "DialogueData.h"

class Resources;

// The content of data/DialogueData.  What is broken there is left out, and the complaint names file and place: a file
// costs only itself, and a group, condition or mapping too.
struct DialogueFiles {
    std::vector<DialogueGroupData> dialogues;
    std::vector<DialogueCondition> requiredConditions;  // in the order in which they are evaluated
    DialogueAnimationMappings introAnimMapping, loopAnimMapping;
    std::map<std::string, std::int64_t> dialogueVariableValues;  // numbers with names, for conditions
    std::vector<std::string> complaints;

    using Texts = std::map<std::string, std::string>;  // by the names of the members above
    static Texts Read(const Resources& resources);
    static DialogueFiles Parse(const Texts& texts);  // on any thread
};
