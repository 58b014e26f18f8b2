// What players may write for others.
#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanForm.h"
#include "game/social/clans/popups/ClanEditInfoPopup.h"
#include "game/social/popups/ModerationPopups.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

using TypedTexts = RunningGame;

TEST_F(TypedTexts, AreTrimmedMeasuredAndFiltered) {
    using enum TypedText::Kind;
    using enum TypedText::Verdict;
    struct Case {
        TypedText::Kind kind;
        std::string typed;
        TypedText::Verdict verdict;
        std::string text;
    };
    auto times = [](std::size_t count, const std::string& part) {
        std::string text;
        while (count-- > 0) text += part;
        return text;
    };
    // Length is not counted in bytes: 24 "ü" take 48 bytes in UTF-8 and still fit a clan name,
    // while 25 plain letters do not. Characters beyond the basic plane count twice in a
    // description, so 126 of them make 252. Clan names lose their emoji before they are measured,
    // which leaves nothing of a lone one; descriptions keep theirs. One combining accent on a
    // letter passes, three in a row do not.
    const std::vector<Case> cases = {
        {ClanName, "  Soup\r\nTroop \U0001F372 ", Accepted, "Soup Troop"},
        {ClanName, " \U0001F372 ", WrongLength, ""},
        {ClanName, times(24, "ü"), Accepted, times(24, "ü")},
        {ClanName, times(25, "a"), WrongLength, times(25, "a")},
        {PlayerName, "Zoe\u0301", Accepted, "Zoe\u0301"},
        {PlayerName, "ผู้กล้า", Accepted, "ผู้กล้า"},
        {PlayerName, "A" + times(3, "\u0301"), Rude, "A" + times(3, "\u0301")},
        {PlayerName, "Zoe\u2665", Rude, "Zoe\u2665"},
        {Description, "Soup \U0001F372", Accepted, "Soup \U0001F372"},
        {Description, times(126, "\U00020000"), WrongLength, times(126, "\U00020000")},  // two units each
        {Message, times(250, "ü"), Accepted, times(250, "ü")},
        {Message, times(251, "ü"), WrongLength, times(251, "ü")},
        {Message, "call 555 123 4567", Rude, "call 555 123 4567"},
        {Message, "ham and eggs", Accepted, "ham and eggs"},
    };
    game.Start();
    for (const Case& each : cases) {
        const TypedText::Result result = SocialServices::Current().texts.Check(each.typed, each.kind);
        EXPECT_EQ(result.verdict, each.verdict) << each.typed;
        // The text is compared for refused entries too: they come back as they were after
        // trimming, not emptied.
        EXPECT_EQ(result.text, each.text);
    }
}

TEST_F(TypedTexts, OfALeaderCountOnceTheyAreAccepted) {
    OpenHome();
    auto popup = LoadScreen<ClanEditInfoPopup>(ClanEditInfoPopup::PopupPath);
    popup->Setup({.name = "Pancake Pals", .description = "We cook."});
    CurrentScene().PopupManager->Open(popup);
    Ref<ClanForm> form = popup->Object().GetInChildren<ClanForm>();
    // Types into the entry of that name and asks the form for its content at once; the result is
    // empty when a text was refused.
    auto type = [&](const char* entry, const std::string& text) {
        popup->Object().Find(entry)->Get<TextEntry>()->SetText(text);
        return form->Take();
    };
    EXPECT_EQ(type("clanName", " Soup Troop ")->name, "Soup Troop");
    // The name that returns is "Soup Troop" from the line before, not the "Pancake Pals" of the
    // setup, so each accepted text becomes the new fallback.
    EXPECT_EQ(type("clanName", "  ")->name, "Soup Troop");  // the last good one comes back
    EXPECT_FALSE(type("clanName", "555 123 4567"));
    ASSERT_TRUE(WaitFor([] { return CurrentPopup().As<ProfanityDetectedPopup>() && CurrentPopup()->IsAtRest(); }));
    EXPECT_FALSE(form->Take());
    Press("RudeTextOkay");
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup() == popup; }));
    EXPECT_EQ(popup->Object().Find("clanName")->Get<TextEntry>()->text, "555 123 4567");  // to be mended
    EXPECT_EQ(type("clanName", "Soup Troop")->name, "Soup Troop");
    // The description is held to the same filter, and one refused field is enough for the form to
    // give nothing although the name is good.
    EXPECT_FALSE(type("clanDescription", "Call 555 123 4567"));
}

TEST_F(TypedTexts, MakeWayForTheNameBeforeWhereNothingIsLeftOfThem) {
    OpenHome();
    const Ref<AbstractPopupController> popup = PlayerProfilePopup::CreateOwn();
    CurrentScene().PopupManager->Open(popup);
    ASSERT_TRUE(WaitFor([&] { return popup->IsAtRest(); }));
    Wait(1);
    auto entry = Find("nameEntry")->Get<TextEntry>();
    const std::string name = entry->text;
    auto empty = [&] {
        entry->SetFocus(true);
        entry->SetText("");
    };
    // Touches the middle of the button on the screen instead of calling its Press, so the touch
    // takes the way a player's finger would while the entry has the focus.
    auto save = [&] {
        TouchAt(ObjectIdentifier::Find("SaveProfileButton")->Bounds().Center());
        Wait(1);
    };
    empty();
    save();
    ASSERT_TRUE(CurrentPopup().As<ProfanityDetectedPopup>()) << "he hears that a name needs letters";
    Press("RudeTextOkay");
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup() == popup; }));
    Wait(1);
    EXPECT_EQ(entry->text, name);
    empty();
    // Enter is the other way to leave the entry: the old name is back after one step, and the save
    // that follows meets a valid name.
    game.engine.input.keys = {Key::Enter};
    Step();
    EXPECT_EQ(entry->text, name);
    save();
    // The reference turns empty once the popup is gone, which shows that this save went through
    // and closed it.
    EXPECT_FALSE(popup);
}
