/*
 * Taps links in a label and checks where each leads: web and mail addresses go to the engine's
 * addressOpened, helpshift links to the customer support, and others nowhere. Two small tests
 * follow, on the random choice of a child and on the country code of the device.
 */
#include "game/framework/text/OpenHyperlinks.h"
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"

#include <gtest/gtest.h>

namespace {
// Keeps the last call as a text, so that one comparison covers both the method and its id.
struct Support : ICustomerSupport {
    std::string heard;
    void ShowSingleFAQ(const std::string& id) override { heard = "question " + id; }
    void ShowFAQSection(const std::string& id) override { heard = "section " + id; }
    void ShowFAQs() override { heard = "questions"; }
    void ShowConversation() override { heard = "conversation"; }
};
}

TEST(OpenHyperlinks, OpensPagesAndAddressesOnly) {
    GameRefs refs;
    Support support;
    refs.project.CustomerSupport = &support;
    Engine engine;
    // Opened addresses land in the same field as the support calls.
    engine.addressOpened.Add(&support, [&support](std::string address) { support.heard = address; });
    SceneObject& object = SceneObject::Create("text");
    object.width = 400, object.height = 100;
    Label& label = object.Add<Label>();
    object.Add<OpenHyperlinks>();
    // Keeps log messages out of the test's output; the former sink is put back at the end.
    LogSink before = SetLogSink([](LogLevel, const std::string&) {});
    for (auto [link, opened] :
         std::map<std::string, std::string>{{"https://example.com/a?b=c", "https://example.com/a?b=c"},
                                            {"mailto:a@example.com", "mailto:a@example.com"},
                                            {"helpshift-single://Ab1", "question Ab1"},
                                            {"helpshift-section://7", "section 7"},
                                            {"HELPSHIFT-FAQ://", "questions"},
                                            {"helpshift-contact://", "conversation"},
                                            {"file:///etc/passwd", ""},
                                            {"--help", ""},
                                            {"https://a b", ""}}) {
        // The label is filled with one link, so a tap on the middle of the screen hits it.
        label.text = "<link=\"" + link + "\">oooooooo</link>";
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            engine.input.touches = {{1, phase, {540, 960}}};
            engine.Step();
        }
        // The exchange empties the field for the next link; an empty result means that nothing was
        // opened.
        EXPECT_EQ(std::exchange(support.heard, ""), opened) << link;
    }
    SetLogSink(before);
}

TEST(EnableRandomChild, SwitchesOneOn) {
    RegisterTypesOnce();
    Engine engine;
    engine.Mount("tests/game/framework/data");
    std::set<std::string> seen;
    // Loads until all three children have been seen. With equal chances, fifty loads would miss
    // one about once in two hundred million runs.
    for (int i = 0; i < 50 && seen.size() < 3; ++i) {
        Ref<SceneObject> choices = LoadObject("RandomChild")->Find("choices");
        auto isOn = [](SceneObject* child) { return child->IsActive(); };
        EXPECT_EQ(std::ranges::count_if(choices->Children(), isOn), 1);
        seen.insert((*std::ranges::find_if(choices->Children(), isOn))->name);
    }
    EXPECT_EQ(seen.size(), 3u);
}

TEST(CountryCode, IsThatOfTheDevice) {
    Engine engine;
    for (auto& [locale, country] :
         std::map<std::string, std::string>{{"de-AT", "AT"}, {"zh-Hant-TW", "TW"}, {"en", ""}}) {
        // The first locale decides: for en the result is empty, although the second one names FR.
        // In zh-Hant-TW the script is passed over.
        engine.locales = {locale, "fr-FR"};
        EXPECT_EQ(LocalisationUtils::GetCountryCode(), country);
    }
}
