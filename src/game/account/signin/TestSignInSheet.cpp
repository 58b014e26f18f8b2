/*
 * Ask loads the sheet and leaves the callback with it; signing in and cancelling both end in
 * Answer, which removes the sheet.
 */
#include "TestSignInSheet.h"

#include "engine/Screen.h"

void TestSignInSheet::Ask(TestSignIn::Answered answered) {
    LoadScreen<TestSignInSheet>(SheetPath)->answered = std::move(answered);
}

void TestSignInSheet::Answer(const std::string& name) {
    // Taken out first, so that no second answer can follow and the callback outlasts the sheet.
    const auto answer = std::exchange(answered, nullptr);
    Object().Destroy();
    if (answer) answer(name);
}

void TestSignInSheet::OnSignInPressed() {
    if (std::string name = Trimmed(nameEntry->text); !name.empty()) Answer(name);
}

void TestSignInSheet::Describe(Fields& fields) {
    fields("nameEntry", nameEntry).Required();
    fields("signInButton", signInButton).Required();
    fields.Operation("OnSignInPressed", &TestSignInSheet::OnSignInPressed).Required();
    fields.Operation("OnCancelPressed", &TestSignInSheet::OnCancelPressed).Required();
}
