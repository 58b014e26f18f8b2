#include "TypedEntry.h"

#include "SocialServices.h"
#include "engine/Engine.h"
#include "game/social/popups/ModerationPopups.h"

void TypedEntry::Setup(TextEntry& field, TypedText::Kind of) {
    if (entry) return;
    entry = &field;
    kind = of;
    entry->selected.Add(this, &TypedEntry::OnSelected);
    entry->deselected.Add(this, &TypedEntry::OnDeselected);
}

void TypedEntry::SetText(const std::string& text) {
    accepted = text;
    entry->SetText(text);
}

// Whoever saves without a name hears that it needs letters, and sees the one before it again.
bool TypedEntry::Take() {
    const bool lacksName = kind == TypedText::Kind::PlayerName && entry->text != accepted && IsEmptied();
    if (!Check()) return false;
    if (!lacksName) return true;
    checked.Raise(true);
    (void)ProfanityDetectedPopup::OpenAndWait(kind, /*isEmpty=*/true);
    return false;
}

bool TypedEntry::Check() {
    using enum TypedText::Verdict;
    if (isTellingRefusal) return false;
    const bool isOther = entry->text != accepted;
    const TypedText::Result result =
        isOther ? SocialServices::Current().texts.Check(entry->text, kind) : TypedText::Result{Accepted, accepted};
    checked.Raise(result.verdict == Rude);
    if (result.verdict == Rude) {
        (void)TellRefusal();
        return false;
    }
    SetText(result.verdict == Accepted ? result.text : accepted);
    return true;
}

void TypedEntry::OnSelected() {
    if (!FindBan(EBanInfoType::eCustomName)) return;
    entry->SetFocus(false);
    BanInfoPopup::Open(EBanInfoType::eCustomName);
}

// Whoever turns from a refused name to the dice is not told again.
void TypedEntry::OnDeselected() {
    if (IsEmptied())
        (void)PutBack();
    else if (entry->text != refused)
        Check();
}

// Not before the finger is up: it may be on the button that saves.
Task<> TypedEntry::PutBack() {
    const Ref<TypedEntry> self = this;
    while (!Engine::Current().input.touches.empty()) co_await NextFrame();
    if (self && !entry->IsFocused() && IsEmptied()) Check();
}

Task<> TypedEntry::TellRefusal() {
    const Ref<TypedEntry> self = this;
    isTellingRefusal = true;
    refused = entry->text;
    co_await ProfanityDetectedPopup::OpenAndWait(kind);
    if (!self) co_return;
    isTellingRefusal = false;
    entry->SetFocus(true);
}
