/*
 * Tests toggles, sliders, dropdowns and scroll views of a loaded form inside a running Engine.
 * Touches and the wheel are written straight into engine.input and take effect when the engine
 * steps. Listeners add what they hear to one shared text, which a check takes out and empties, so
 * that a missing or extra event shows in the next comparison.
 */
#include "EngineTypes.h"
#include "engine/Dropdown.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/ToggleGroup.h"

#include <gtest/gtest.h>

namespace {
struct Widgets : testing::Test {
    Widgets() {
        RegisterEngineTypesOnce();
        engine.resources.AddFolder("tests/engine/data");
        screen = LoadObject("Form");
        engine.Step();
    }

    template<class T> T& Get(const std::string& name) { return *screen->Find(name)->Get<T>(); }

    void Tap(Vec2 point) {
        // Began and Ended need a step each, because a step sees only the touches that are set at
        // that moment.
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            engine.input.touches = {{1, phase, point}};
            engine.Step();
        }
        engine.input.touches.clear();
        engine.Step(1);
    }

    std::string Heard() { return std::exchange(heard, ""); }

    Engine engine;
    Ref<SceneObject> screen;
    std::string heard;
};
}

TEST_F(Widgets, AGroupKeepsOneOfItsTogglesOn) {
    for (auto& each : screen->GetAll<Toggle>())
        each->changed.Add(
            this, [this, toggle = each.Get()](bool isOn) { heard += toggle->Object().name + (isOn ? "+ " : "- "); });
    auto& group = Get<ToggleGroup>("group");
    Get<Toggle>("hot").Press();
    EXPECT_EQ(Heard(), "mild- hot+ ");
    Get<Toggle>("hot").Press();
    EXPECT_EQ(Heard(), "");
    Get<Toggle>("apart").Press();
    EXPECT_EQ(Heard(), "apart+ ");
    EXPECT_TRUE(Get<Toggle>("hot").isOn);

    // SetIsOn tells no listener, neither of mild nor of hot: the text read after the next Press
    // holds only "mild- ".
    Get<Toggle>("mild").SetIsOn(true);
    EXPECT_FALSE(Get<Toggle>("hot").isOn);
    group.allowSwitchOff = true;
    Get<Toggle>("mild").Press();
    EXPECT_EQ(Heard(), "mild- ");
    EXPECT_FALSE(group.Selected());
}

TEST_F(Widgets, ASliderKeepsToItsRangeAndToWholeNumbers) {
    auto& slider = Get<Slider>("slider");
    slider.changed.Add(this, [this](float value) { heard += fmt::format("{} ", value); });
    // 90 and 500 both end at 20, and a value that stays the same is not told, so five touches give
    // four numbers.
    for (float x : {-500.0f, 4.0f, 10.0f, 90.0f, 500.0f}) slider.TouchMoved({x, 0});
    EXPECT_EQ(Heard(), "10 15 17 20 ");
    // The value 20 is kept and lies at 20 / 80 of the new range. The empty range then forces it to
    // 3 and counts as 0, where a plain division would be 0 / 0. Neither step is told to the
    // listener.
    slider.SetRange(0, 80);
    EXPECT_FLOAT_EQ(slider.NormalizedValue(), 0.25f);
    slider.SetRange(3, 3);
    EXPECT_EQ(slider.value, 3);
    EXPECT_EQ(slider.NormalizedValue(), 0);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Widgets, ADropdownsListTakesTouchesOutsideTheViewThatClipsItsButton) {
    auto& dropdown = Get<Dropdown>("dropdown");
    dropdown.changed.Add(this, [this](int index) { heard += std::to_string(index); });
    auto choose = [&](std::size_t index) {
        Tap(dropdown.Object().Position());
        Tap(engine.Root().GetAll<DropdownOption>().at(index)->Object().Position());
        EXPECT_FALSE(dropdown.IsOpen());
        return Heard();
    };
    EXPECT_EQ(choose(2), "2");
    EXPECT_EQ(dropdown.SelectedOption(), "Pie");
    EXPECT_EQ(choose(2), "");

    Tap(dropdown.Object().Position());
    Tap(Get<Toggle>("hot").Object().Position());
    EXPECT_FALSE(dropdown.IsOpen() || Get<Toggle>("hot").isOn) << "a touch beside the list only closes it";

    // The list is open when its screen goes, and must go with it.
    dropdown.Press();
    screen->Destroy();
    EXPECT_TRUE(engine.Root().GetAll<DropdownList>().empty());
}

TEST_F(Widgets, ALongDropdownListStaysOnTheScreenAndOpensAtItsSelection) {
    auto& dropdown = Get<Dropdown>("dropdown");
    dropdown.SetOptions(std::vector<std::string>(40, "Soup"));
    dropdown.SetValue(30);
    // Shifting the page opens the list from different heights.
    for (float y : {-880.0f, 0.0f, 880.0f}) {
        Get<ScrollView>("page").Object().y = y;
        Tap(dropdown.Object().Position());
        Rect panel = engine.Root().Find("panel")->Bounds();
        EXPECT_NEAR(panel.Intersection(engine.Root().Bounds()).Area(), panel.Area(), 1) << y;
        EXPECT_TRUE(panel.Contains(engine.Root().GetAll<DropdownOption>().at(30)->Object().Position())) << y;
        dropdown.Close();
    }
}

TEST_F(Widgets, TheWheelScrollsNothingThatIsCovered) {
    auto& page = Get<ScrollView>("page");
    engine.input.mouse = page.Object().Position();
    engine.input.wheel = -1;
    // The wheel stays at -1 for both steps, so only the open list makes the difference.
    Get<Dropdown>("dropdown").Press();
    engine.Step();
    EXPECT_EQ(page.Offset().y, 0);
    Get<Dropdown>("dropdown").Close();
    engine.Step();
    EXPECT_GT(page.Offset().y, 0);
}
