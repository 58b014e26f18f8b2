#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// A line that leads to another help page.
class HelpRow : public Component {
public:
    Ref<Button> helpRowButton;
    Ref<Label> helpRowText;
    void Describe(Fields& fields) override {
        fields("helpRowButton", helpRowButton).Required();
        fields("helpRowText", helpRowText).Required();
    }
};

// One help page: lines that lead on, or an answer.  The way back is to close it.
class HelpPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/HelpPopup";
    struct Row {
        std::string textKey;
        std::function<void()> open;
    };
    Event<> ContactPressed;

    void Setup(const std::string& titleKey, std::vector<Row> rows);
    void SetupAnswer(const std::string& titleKey, const std::string& questionKey, const std::string& answerKey);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnContactPressed() { ContactPressed.Raise(); }

    Ref<Label> titleText, questionText, answerText;
    Ref<SceneObject> rowsObject, answer;
    Template<HelpRow> rowPrefab;
    std::vector<Row> rows;
};
