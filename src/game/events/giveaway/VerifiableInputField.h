#pragma once
#include "engine/TextEntry.h"
#include "engine/Widgets.h"

ENUM(InputFieldState, Unfocused, Focused, Accepted, Rejected);

// A line of a form: a field to type into, and whether what stands in it will do.
class VerifiableInputField : public Component {
public:
    struct Texts {
        std::string label, error, hint;
    };
    void Setup(const Texts& texts);
    void SetState(InputFieldState state);
    TextEntry& Entry() const { return *entry; }
    void Describe(Fields& fields) override;

private:
    Ref<TextEntry> entry;
    Ref<Label> caption, error;
    Ref<Image> rim;
    Ref<SceneObject> checkmark;
};
