/*
 * Walks through the help pages and the support conversation as a player would, then checks the
 * results. Letters are read back from the game's folder through separate stores, so the test sees
 * what was really saved and not what the game holds in memory. The last test goes through the FAQ
 * content itself and looks up the words for each of its keys.
 */
#include "engine/TextEntry.h"
#include "game/RunningGame.h"
#include "game/account/AccountServices.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/OpenHyperlinks.h"
#include "game/platform/support/FaqContent.h"
#include "game/platform/support/SupportLetters.h"
#include "packages/BuildManager/Settings.h"

namespace {
struct Help : RunningGame {
    std::vector<SupportLetters::Letter> Letters() {
        const std::string folder = game.Initialization().startup.Get<UnencryptedFileSystem>().GetBasePath();
        DataStoreManager stores{UnencryptedFileSystem(folder), EncryptedFileSystem(folder, "")};
        return stores.RegisterDeviceStorage<SupportLetters>()->Letters;
    }
};
}

TEST_F(Help, LeadsFromTheSettingsToAnAnswerAndBack) {
    OpenHome();
    Wait(1);
    Press("SettingsButton");
    Press("SupportButton");
    for (const char* words : {"Playing", "What are rockets, bombs and chillies for?"}) {
        Ref<Label> row;
        // Each page takes time to arrive, so the labels are searched again on every try, and a row
        // counts only once the popup is at rest. Otherwise the press could come while the page is
        // still moving.
        ASSERT_TRUE(WaitFor([&] {
            for (auto& label : CurrentPopup()->Object().GetAll<Label>())
                if (label->Words() == words) row = label;
            return row && CurrentPopup()->IsAtRest();
        })) << words;
        // The label is only the text of the row; the button is found among the objects above it.
        row->Object().GetInParents<Button>()->Press();
    }
    ASSERT_TRUE(WaitFor([] { return PopupText("answerText").starts_with("Five cubes or more make a rocket"); }));
    // The way in passed four pages: the settings, the sections, the questions and the answer. Each
    // escape goes back one, so after the fourth nothing is open.
    for (int pages = 4; pages > 0; --pages) {
        ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); })) << pages;
        CurrentPopup()->Escape();
        Wait(1);
    }
    EXPECT_FALSE(CurrentPopup());
}

TEST_F(Help, KeepsLettersInAFileAndSaysSo) {
    OpenHome();
    // Opens the conversation and hands back its text field. Using it twice shows what survives
    // closing the popup.
    auto open = [&] {
        Project().CustomerSupport->ShowConversation();
        EXPECT_TRUE(WaitFor([&] { return Find("entry") && CurrentPopup()->IsAtRest(); }));
        return Find("entry")->Get<TextEntry>();
    };
    // The spaces, line break and tags tell the stages apart: the draft keeps all of them, while
    // the letter that is sent loses the space around it but keeps its tags as plain text.
    open()->SetText("  My <b>rocket</b> is gone \n");
    CurrentPopup()->Escape();
    ASSERT_TRUE(WaitFor([&] { return !CurrentPopup(); }));
    EXPECT_EQ(open()->text, "  My <b>rocket</b> is gone \n") << "he has not sent it yet";
    Press("SendToSupportButton");
    EXPECT_TRUE(PopupText("messages").ends_with(TextShaper::Literal("gone")));
    // Gives the letter time to be saved before the files are read.
    Wait(0.5f);
    const auto letters = Letters();
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters[0].text, "My <b>rocket</b> is gone");
    EXPECT_EQ(letters[0].from.Tags, std::vector<std::string>{"Deferred-Connection-Beta"});
}

TEST_F(Help, HasWordsForEveryQuestion) {
    const auto content = ReadSettings<FaqContent>(game.engine.resources, "Support/Faq");
    for (const FaqContent::Section& section : content.sections) {
        std::vector<std::string> keys = {FaqContent::TitleKey(section.id)};
        for (const std::string& question : section.questions)
            keys.insert(keys.end(), {FaqContent::TitleKey(question), FaqContent::AnswerKey(question)});
        // A key without words comes back unchanged, so a text equal to its key means that the
        // words are missing.
        for (const std::string& key : keys) EXPECT_NE(LocalisationUtils::GetLocalisedTextFromKey(key), key);
    }
}
