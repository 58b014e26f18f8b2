/*
 * Keeps the sign-in button usable only while the entry holds more than blanks, and passes one name
 * on to whoever asked.
 */
#pragma once
#include "engine/TextEntry.h"
#include "packages/SocialNetworkService/TestSignIn.h"

// Where the test sign-in asks for a name, above the game.
class TestSignInSheet : public Component {
public:
    static constexpr auto SheetPath = "Prefabs/UI/Account/TestSignInSheet";
    static void Ask(TestSignIn::Answered answered);
    void Update(float) override { signInButton->interactable = !Trimmed(nameEntry->text).empty(); }
    void Describe(Fields& fields) override;

private:
    void Answer(const std::string& name);
    void OnSignInPressed();
    // The empty name means cancelled; OnSignInPressed does not send one.
    void OnCancelPressed() { Answer(""); }

    Ref<TextEntry> nameEntry;
    Ref<Button> signInButton;
    TestSignIn::Answered answered;
};
