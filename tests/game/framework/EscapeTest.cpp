/*
 * Presses the back key and checks who answers it: an open list or a text field first, then the
 * willing action with the lowest priority number, and nobody while most tutorials play. Actions
 * write their names to a shared string, so an empty answer means that no action ran. The system
 * stays mute until it has been given a way to ask for the playing tutorial, so tests that expect
 * an answer set that first.
 */
#include "engine/Dropdown.h"
#include "engine/Engine.h"
#include "engine/TextEntry.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/EscapeActions.h"

#include <gtest/gtest.h>

namespace {
struct Action : EscapeAction {
    int priority = 0;
    std::string name;
    std::string* heard = nullptr;
    bool canExecute = true;
    int Priority() const override { return priority; }
    bool CanExecute() const override { return canExecute; }
    void Execute() override { *heard += name; }
};

struct Escape : testing::Test {
    GameRefs refs;
    Engine engine;
    std::string heard;

    Ref<Action> Add(int priority, const char* name) {
        // The object is made inactive and switched on after the fields are set, so that the action
        // does not become active with priority 0 and nowhere to write.
        SceneObject& object = SceneObject::Create(name, nullptr, false);
        Ref<Action> action = &object.Add<Action>();
        action->priority = priority, action->name = name, action->heard = &heard;
        object.SetActive(true);
        return action;
    }
    std::string Press() {
        // The key is down for one frame and up for the next, so that the following call counts as
        // a new press. The answer is handed out and emptied in one go.
        engine.input.keys = {Key::Back};
        engine.Step();
        engine.input.keys.clear();
        engine.Step();
        return std::exchange(heard, "");
    }
};
}

TEST_F(Escape, GoesToTheFirstThatCanAct) {
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
    Add(6, "tab");
    // Two actions share priority 2, and the one added first wins. Both go before the 6.
    Ref<Action> popup = Add(2, "popup"), other = Add(2, "refused");
    EXPECT_EQ(Press(), "popup");
    other->Object().Destroy();  // takes nobody else's place with it
    EXPECT_EQ(Press(), "popup");
    // An action that cannot act is passed over rather than blocking the key, and so is one whose
    // object is inactive.
    popup->canExecute = false;
    EXPECT_EQ(Press(), "tab");
    popup->canExecute = true;
    popup->Object().SetActive(false);
    EXPECT_EQ(Press(), "tab");
}

TEST_F(Escape, ClosesAnOpenDropdownListOrEndsTheWritingAndDoesNothingUnderIt) {
    for (auto made : {"before the escape system", "after it"}) {
        Ref<DropdownList> list = &SceneObject::Create("list").Add<DropdownList>();
        // The second round adds another action of this name and priority, yet one press still
        // gives the name once, as a press is used up by one action.
        Add(2, "popup");
        EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
        // The list takes this press for itself. The popup underneath gets the next one, so a
        // single press never closes both.
        EXPECT_EQ(Press(), "") << made;
        EXPECT_FALSE(list) << made;
        EXPECT_EQ(Press(), "popup") << made;

        TextEntry& entry = SceneObject::Create("entry").Add<TextEntry>();
        entry.SetFocus(true);
        EXPECT_EQ(Press(), "") << made;
        EXPECT_FALSE(entry.IsFocused()) << made;
        EXPECT_EQ(Press(), "popup") << made;
    }
}

TEST_F(Escape, IsKeptByMostTutorials) {
    Add(1, "x");
    EXPECT_EQ(Press(), "");  // nobody knows about tutorials yet
    // The name decides: this tutorial keeps the key to itself, and the one set below lets it
    // through.
    std::string tutorial = "FirstBomb";
    EscapeSystem::Instance().playingTutorial = [&] { return tutorial; };
    EXPECT_EQ(Press(), "");
    tutorial = "FirstLevelFinger";
    EXPECT_EQ(Press(), "x");
}

TEST_F(Escape, LeadsHomeStepByStepAndThenAsksToQuit) {
    // One component plays both the customization mode and the tab menu, so a single object holds
    // the state that the three actions look at.
    struct Home : Component, ICustomizationMode, ITabMenu {
        bool isCustomizing = true, isScrolling = false;
        int tab = 0;
        bool IsCustomizing() const override { return isCustomizing; }
        void OnEscapePressed() override { isCustomizing = false; }
        bool ScrollActive() const override { return isScrolling; }
        int TabIndex() const override { return tab; }
        int DefaultTabIndex() const override { return 2; }
        void AutoScrollToTab(int index, bool, float, bool) override { tab = index; }
    };
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
    Action quit;
    quit.priority = 255, quit.name = "quit", quit.heard = &heard;
    // The action for quitting is never put into the scene. It can be heard only through this
    // pointer, which proves that the step before it handed over.
    refs.project.QuitGameController = &quit;
    SceneObject& object = SceneObject::Create("home");
    Home& home = object.Add<Home>();
    // The actions are added in the reverse of the order in which they are to act, so the sequence
    // below must come from their priorities.
    object.Add<QuitGameEscapeAction>();
    object.Add<TabMenuEscapeAction>();
    object.Add<KitchenCustomizationEscapeAction>();
    EXPECT_EQ(Press(), "");
    EXPECT_TRUE(!home.isCustomizing && home.tab == 0);
    // While the tabs scroll, a press does not send them elsewhere. With the scrolling over, the
    // next one leads to the default tab 2, and from there the press after it asks to quit.
    home.isScrolling = true;
    Press();
    EXPECT_EQ(home.tab, 0);
    home.isScrolling = false;
    EXPECT_EQ(Press(), "");
    EXPECT_EQ(home.tab, 2);
    EXPECT_EQ(Press(), "quit");
    object.SetActive(false);
    EXPECT_EQ(Press(), "");
}
