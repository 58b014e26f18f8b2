/*
 * Fills one popup in either of two ways: as a list of rows that run their callbacks when pressed,
 * or as a question with its answer. Each way hides the other's part and neither shows it again, so
 * a popup is set up once.
 */
#include "HelpPopup.h"

void HelpPopup::Setup(const std::string& titleKey, std::vector<Row> given) {
    rows = std::move(given);
    titleText->text = titleKey;
    answer->SetActive(false);
    for (int index = 0; index < std::ssize(rows); ++index) {
        auto row = rowPrefab.Create(*rowsObject);
        row->helpRowText->text = rows[index].textKey;
        // The handler looks its row up by index at the time of the press, so rows must keep its
        // order and size after Setup.
        row->helpRowButton->click.Add(this, [this, index] {
            if (!IsClosing()) rows[index].open();
        });
    }
}

void HelpPopup::SetupAnswer(const std::string& titleKey, const std::string& questionKey, const std::string& answerKey) {
    titleText->text = titleKey;
    questionText->text = questionKey;
    answerText->text = answerKey;
    rowsObject->SetActive(false);
}

void HelpPopup::InitWithSpoofData() {
    SetupAnswer("Heading[Faq_Playing]", "Heading[Faq_Specials]", "Info[Faq_Specials]");
}

void HelpPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("titleText", titleText).Required();
    fields("answer", answer).Required();
    fields("questionText", questionText).Required();
    fields("answerText", answerText).Required();
    fields("rows", rowsObject).Required();
    fields("rowPrefab", rowPrefab).Required();
    fields.Operation("OnContactPressed", &HelpPopup::OnContactPressed).Required();
}
