#pragma once
#include "TypedText.h"
#include "engine/TextEntry.h"

// A field for a text that others will read.  What the player types counts once it has passed the check.  One of a wrong
// length makes way for the last good one; a refused one stays, to be mended, and he is told why.
class TypedEntry : public Tracked {
public:
    void Setup(TextEntry& entry, TypedText::Kind kind);  // the first call counts
    void SetText(const std::string& text);               // one that needs no check
    const std::string& Text() const { return accepted; }
    bool Take();          // what is typed; false while that is refused, and once after an empty name
    Event<bool> checked;  // whether it was refused

private:
    void OnSelected();
    void OnDeselected();
    bool Check();
    bool IsEmptied() const { return Trimmed(entry->text).empty(); }
    Task<> PutBack();
    Task<> TellRefusal();

    Ref<TextEntry> entry;
    TypedText::Kind kind{};
    std::string accepted, refused;
    bool isTellingRefusal = false;
};
