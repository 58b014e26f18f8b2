/*
 * Passes the text of an entry on to two replaceable functions, through operations that Describe
 * registers by name.
 */
#pragma once
#include "engine/TextEntry.h"

// A text entry whose listeners may capture anything.
class DebugTextField : public Component {
public:
    Ref<TextEntry> entry;
    std::function<void(std::string)> onChanged, onSubmitted;

    void Describe(Fields& fields) override {
        fields("entry", entry).Required();
        fields.Operation("OnChanged", &DebugTextField::OnChanged).Required();
        fields.Operation("OnSubmitted", &DebugTextField::OnSubmitted).Required();
    }

private:
    void OnChanged(std::string text) {
        // Calling an empty std::function throws, so a listener nobody set is skipped, here and
        // below.
        if (onChanged) onChanged(std::move(text));
    }
    void OnSubmitted(std::string text) {
        if (onSubmitted) onSubmitted(std::move(text));
    }
};
