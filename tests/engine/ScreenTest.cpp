/*
 * Checks how XML files become objects with typed fields. Describe lists a component's fields and
 * operations by name, and the loader uses that list to fill in values, join events to methods and
 * word its complaints. The tests load files from the data folder, press the widgets they got and
 * look at what the component did. Complaints are compared as whole texts, so a new field or
 * operation in Describe can change what is expected.
 */
#include "engine/Screen.h"
#include "EngineTypes.h"
#include "engine/Animator.h"
#include "engine/Engine.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

#include <gtest/gtest.h>

namespace {
class HelpPopup : public Component {
public:
    Ref<Label> title;
    Ref<Toggle> sound;
    Ref<Button> closeButton;
    float fadeTime = 0.5f;
    std::vector<std::string> heard;

    void OnCloseButtonPressed() { Object().Destroy(); }
    void OnSoundToggled(bool isOn) { title->text = isOn ? "Sound on" : "Sound off"; }
    void PlaySound(std::string name) { heard.push_back(name); }
    void Describe(Fields& fields) override {
        // Required fields and operations draw a complaint when the file leaves them out or nothing
        // calls them; the others may be missing.
        fields("title", title).Required();
        fields("sound", sound);
        fields("closeButton", closeButton);
        fields("fadeTime", fadeTime);
        fields.Operation("OnCloseButtonPressed", &HelpPopup::OnCloseButtonPressed).Required();
        fields.Operation("OnSoundToggled", &HelpPopup::OnSoundToggled);
        fields.Operation("PlaySound", &HelpPopup::PlaySound);
    }
};

struct HelpList : Component {
    Template<HelpPopup> rowPrefab;
    std::vector<Template<>> decorations;

    void Describe(Fields& fields) override {
        fields("rowPrefab", rowPrefab).Required();
        fields("decorations", decorations);
    }
};

struct Screen : testing::Test {
    static void SetUpTestSuite() {
        // The list of types is shared by the whole process, so the static makes sure that they are
        // added only once, even if the suite is set up again.
        static const bool registered = (RegisterEngineTypesOnce(), Types::All().Add<HelpPopup>("Tests.HelpPopup"),
                                        Types::All().Add<HelpList>("Tests.HelpList"), true);
        (void)registered;
    }
    // A relative path, so the tests have to be started from the folder that contains tests.
    Engine engine{{.data = "tests/engine/data"}};
};
}

TEST_F(Screen, BindsFieldsOperationsAndConstants) {
    Ref<HelpPopup> popup = LoadScreen<HelpPopup>("HelpPopup");
    Ref<SceneObject> object = &popup->Object();
    // The file's value has replaced the 0.5 set in the class.
    EXPECT_EQ(popup->fadeTime, 0.25f);
    EXPECT_EQ(popup->title->text, "Help");
    popup->sound->Press();
    EXPECT_EQ(popup->title->text, "Sound off");
    object->Find("bell")->Get<Button>()->Press();
    // The bell's click passes a constant from the file, which arrives as PlaySound's argument.
    EXPECT_EQ(popup->heard, std::vector<std::string>{"ui/bell"});
    popup->closeButton->Press();
    EXPECT_FALSE(popup);
    EXPECT_FALSE(object);
}

TEST_F(Screen, FragmentsTakeParametersAndContents) {
    auto object = LoadObject("Framed");
    engine.Step();
    // The frame of 400 x 200 is centred on the canvas: (1080 - 400) / 2 is 340 and (1920 - 200) /
    // 2 is 860. The heading ends at 1010 + 50 = 1060, the frame's upper edge.
    EXPECT_EQ(Describe(*object), R"(Object 0 0 1080x1920
  frame 340 860 400x200
    heading 340 1010 400x50 "Shop"
    inside 490 910 100x50 "12 coins"
)");
}

TEST_F(Screen, TellsEveryMistakeWithItsPlaceAndGoesOn) {
    std::vector<std::string> complaints;
    Ref<HelpPopup> popup;
    // With a list to write to, mistakes are collected there, and the popup is still made from what
    // could be understood.
    LoadScreen({"Broken", nullptr, true, &complaints}, &popup, fieldType<Ref<HelpPopup>>);
    EXPECT_TRUE(popup);
    std::string all;
    for (auto& complaint : complaints) all += complaint + "\n";
    // The order isn't that of the lines. First comes what is wrong by itself, like a bad value or
    // an unknown class, then names that lead nowhere, which can only be judged once all objects
    // are known, and last what the root lacks and names used twice.
    EXPECT_EQ(all, R"(Broken.xml:3: <Toggle name="sound" isOn="maybe">: expected true or false, found "maybe"
Broken.xml:6: <Button name="closeButton" colour="red">: no such field; there are: interactable sound offPicture click pressed released anchor pivot x y width height scale scaleX scaleY rotation alpha fadesAsOne clips order grow fit isLaidOut takesTouches isInteractable active
Broken.xml:7: <Buton>: there is no class "Buton"
Broken.xml:10: <Track scale="0 1, x">: expected times and values like "0 0.7, 0.2 1"
Broken.xml:13: <Transition when="stars!=3">: expected conditions like "isOn, !isLocked, stars=3, time>0.5"
Broken.xml:3: <Toggle name="sound" changed="OnCloseButtonPresed">: no such operation; there are: OnCloseButtonPressed OnSoundToggled PlaySound SetTrigger Play Fire
Broken.xml:6: <Button name="closeButton" click="sound.OnSoundToggled">: no such operation; there are: Press
Broken.xml:9: <Track size="0 1">: there is nothing of that name to animate
Broken.xml:11: <Track color="0 1">: expected times and colours like "0 #FFFFFF, 0.2 #FF8800"
Broken.xml:11: <Track text="0 1">: only numbers, switches and colours can be animated
Broken.xml:12: <Track x="0 1">: there is no object "nobody"
Broken.xml:13: <Transition to="Idel">: there is no such clip
Broken.xml:14: <Call>: no such operation; there are: OnCloseButtonPressed OnSoundToggled PlaySound SetTrigger Play Fire
Broken.xml:1: <HelpPopup>: there is no Label called "title"
Broken.xml:1: <HelpPopup>: no event and no clip calls OnCloseButtonPressed
Broken.xml: something refers to "sound", and 2 objects have that name
)");
    popup->Object().Get<Animator>()->Play("Entry");  // without the call that it misnames
    engine.Step();
}

TEST_F(Screen, TemplatesMakeCopiesAndAreChecked) {
    std::vector<std::string> complaints;
    Ref<HelpList> list;
    LoadScreen({"Lists", nullptr, true, &complaints}, &list, fieldType<Ref<HelpList>>);
    EXPECT_EQ(complaints,
              (std::vector<std::string>{"Lists.xml:2: <HelpList>: rowPrefab: the root of Framed.xml is no HelpPopup",
                                        "Lists.xml:3: <HelpList>: rowPrefab= is missing",
                                        "Lists.xml:3: <HelpList>: decorations: Nowhere.xml: there is no such file"}));
    // Checking a template means building it once, and that trial copy must be gone again.
    EXPECT_EQ(engine.Root().Children().size(), 1u) << "the check leaves nothing behind";

    Ref<HelpPopup> first = list->rowPrefab.Create(list->Object()), second = list->rowPrefab.Create(list->Object());
    first->sound->Press();
    // The fields of a copy point into that copy, so pressing the first one's toggle leaves the
    // second one's title as it was.
    EXPECT_EQ(first->title->text + ", " + second->title->text, "Sound off, Help");
    EXPECT_EQ(second->Object().Parent(), &list->Object());
}

TEST_F(Screen, HasAPlaceholderWithoutItsFile) {
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    // Without a file, the objects are made up from what Describe names, and their events are
    // joined to the operations too: the toggle reaches OnSoundToggled and the button
    // OnCloseButtonPressed.
    Ref<HelpPopup> popup = LoadScreen<HelpPopup>("NotYet");
    SetLogSink(before);
    popup->sound->Press();
    EXPECT_EQ(popup->title->text, "Sound on");
    popup->closeButton->Press();
    EXPECT_FALSE(popup);
}

TEST_F(Screen, ClipsMoveFieldsCallOperationsAndAreWaitedFor) {
    Ref<HelpPopup> popup = LoadScreen<HelpPopup>("HelpPopup");
    Ref<Animator> animator = popup->Object().Get<Animator>();
    struct Listener {
        std::vector<std::string> done;
        void OnDone(const std::string& name) { done.push_back(name); }
    } listener;
    animator->done.Add(&listener, &Listener::OnDone);
    // Triggers queue up, and a step takes one of them. The first step plays Entry, and the second
    // drops it for NoSuchClip, so Entry is never reported as done.
    animator->SetTrigger("Entry");
    animator->SetTrigger("NoSuchClip");
    engine.Step(0.1f);
    EXPECT_FLOAT_EQ(popup->title->Object().x, 10 - 50);  // the field's own 10, and the curve's start
    EXPECT_EQ(popup->heard, std::vector<std::string>{"ui/popup"});
    engine.Step(0.1f);  // the next trigger takes over
    EXPECT_TRUE(listener.done.empty());
    for (int i = 0; i < 3; ++i) engine.Step(0.1f);
    // A clip that doesn't exist is reported as done as well, so whoever waits for it isn't left
    // hanging.
    EXPECT_EQ(listener.done, std::vector<std::string>{"NoSuchClip"});
    animator->Play("Entry");
    for (int i = 0; i < 4; ++i) engine.Step(0.1f);
    // Played to its end this time, the curve has come back to the field's own value, and done has
    // been told once more.
    EXPECT_FLOAT_EQ(popup->title->Object().x, 10);
    EXPECT_EQ(listener.done.size(), 2u);
}
