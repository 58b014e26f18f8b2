/*
 * Holds the help pages as sections of question ids and turns those ids into text keys. Sections
 * and questions share one form of title key, so a section and a question of the same id would get
 * the same title.
 */
#pragma once
#include "base/Base.h"

// The questions that the help pages answer.  "Rocket" is Heading[Faq_Rocket] and Info[Faq_Rocket].
struct FaqContent {
    struct Section {
        std::string id;
        std::vector<std::string> questions;
        void Describe(Fields& fields) {
            fields("id", id).Required();
            fields("questions", questions).Required();
        }
    };
    std::vector<Section> sections;
    void Describe(Fields& fields) { fields("sections", sections).Required(); }

    static std::string TitleKey(const std::string& id) { return "Heading[Faq_" + id + "]"; }
    static std::string AnswerKey(const std::string& id) { return "Info[Faq_" + id + "]"; }
};
