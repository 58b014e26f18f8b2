/*
 * Sends events through the analytics manager and checks what each receiving service gets: in which
 * form, before or after consent, and for a child. A fake library writes down as text what reaches
 * it, while the tests with DesktopAnalytics read back the file of JSON lines that it writes. The
 * rest checks that failures stay contained: the file of lines keeps to its size and outlives a
 * full disk, and a plugin that cannot start does not stop the others.
 */
#include "packages/AnalyticsManager/AnalyticsManager.h"

#include "packages/AnalyticsManager/DesktopAnalytics.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/PluginManager/PluginManager.h"

#include <fstream>
#include <gtest/gtest.h>

using enum AnalyticsProviderType;

namespace {
// Plays the library of both services at once, so a single text shows what each was told and in
// which order.
struct Library : IAppsFlyerPlatformProvider, IFirebaseAnalytics {
    std::string heard;
    void SendEvent(const std::string& name, const Texts& properties, const std::optional<IAPDetails>&) override {
        heard += name + " " + PrintJson(properties) + "\n";
    }
    void TrackAdRevenue(const AdRevenue& revenue) override { heard += fmt::format("revenue {}\n", revenue.price); }
    void LogEvent(const std::string& name, const Json& parameters) override {
        heard += name + " " + PrintJson(parameters) + "\n";
    }
    std::string Take() { return std::exchange(heard, ""); }
};

// Fails at whatever it is asked. It is registered first, so the others are reached only if the
// manager goes on after an exception.
struct BrokenProvider : AnalyticsProvider {
    void SendEvent(const AnalyticsEvent&) override { throw std::runtime_error("no"); }
    void SetUserProperties(const Json&) override { throw std::runtime_error("no"); }
};

struct Analytics : testing::Test {
    std::string logged;
    // Declared after the text that it writes to. The destructor puts the old sink back before the
    // members are destroyed, so no line is logged into a dead string.
    LogSink before = SetLogSink([this](LogLevel, const std::string& line) { logged += line + "\n"; });
    ~Analytics() override { SetLogSink(before); }

    TemporaryFolder folder;
    std::string path = folder.path + "/events.jsonl";
    // A file that does not exist reads as empty text.
    std::string File(const std::string& name = "/events.jsonl") {
        std::ifstream file(folder.path + name);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
};
}

TEST_F(Analytics, EachServiceGetsPropertiesInItsOwnForm) {
    Library library;
    DummyProvider provider;
    FirebaseService firebase(provider);
    GoogleAnalyticsAdapter milestones(firebase, library);
    AppsFlyerAdapter attribution(library);
    BrokenProvider broken;
    AnalyticsManager manager;
    manager.RegisterProvider(Amplitude, broken);
    manager.RegisterProvider(GoogleAnalytics, milestones);
    manager.RegisterProvider(AppsFlyer, attribution);
    const AnalyticsEvent event = {
        .Name = "won",
        .EventProperties = {{"share", 1.5}, {"stars", 3}, {"first", true}, {"list", {"a", "b"}}},
        .Receivers = {Amplitude, GoogleAnalytics, AppsFlyer}};
    // For Google Analytics the fraction stays a number, while the whole number, the truth value
    // and the list become texts. The keys keep the order of the event.
    const std::string milestone = R"(won {"share":1.5,"stars":"3","first":"True","list":"[\"a\",\"b\"]"})"
                                  "\n";
    manager.SendEvent(event);
    EXPECT_EQ(library.Take(), milestone) << "before consent the service for attribution hears nothing";
    manager.PostConsentInitialise();
    // For AppsFlyer every value is a text and the keys are sorted. The event was not lost before
    // the consent but held back, and is sent now.
    const std::string heldBack = R"(won {"first":"True","list":"[\"a\",\"b\"]","share":"1.5","stars":"3"})"
                                 "\n";
    EXPECT_EQ(library.Take(), heldBack);

    // These are added to AppsFlyer's events only. The event's own stars, 3, win over the 99 set
    // here, and null becomes an empty text.
    manager.SetUserProperties({{"day", 4}, {"stars", 99}, {"age", nullptr}});
    manager.SendEvent(event);
    manager.TrackAdRevenue({.price = 0.25});
    EXPECT_EQ(library.Take(), milestone
                                  + R"(won {"age":"","day":"4","first":"True","list":"[\"a\",\"b\"]",)"
                                    R"("share":"1.5","stars":"3"})"
                                    "\nrevenue 0.25\n");
    // From here on AppsFlyer gets neither the event nor the revenue, though consent was given,
    // while Google Analytics still gets its event.
    manager.SetUserIsChild();
    manager.SendEvent(event);
    manager.TrackAdRevenue({.price = 0.25});
    EXPECT_EQ(library.Take(), milestone);
}

TEST_F(Analytics, OfAChildTheServiceForAttributionNeverHears) {
    Library library;
    AppsFlyerAdapter attribution(library);
    attribution.SendEvent({.Name = "session_account"});
    attribution.TrackAdRevenue({.price = 0.25});
    // Both the event and the revenue are still held back at this point. Being a child drops them
    // for good, so the later consent has nothing to send.
    attribution.SetUserIsChild();
    attribution.SendEvent({.Name = "won"});
    attribution.PostConsentInitialise();  // an account of somebody older
    EXPECT_EQ(library.Take(), "");
}

TEST_F(Analytics, AChildsFactsAreReduced) {
    DesktopAnalytics desktop({.deviceId = [] { return "d1"; }, .facts = {{"Country", "AT"}, {"IPAddress", "$remote"}}});
    AmplitudeAdapter amplitude(desktop);
    AnalyticsManager manager;
    manager.RegisterProvider(Amplitude, amplitude);
    manager.OnEventSent.Add(&desktop, &DesktopAnalytics::OnEventSent);
    // Sent before Start and therefore not in the file, as the three expected lines show.
    manager.SendEvent({.Name = "too early", .Receivers = {Amplitude}});
    desktop.Start(path, 10'000);
    std::vector<std::string> facts;
    // With Nothing the device has no facts, OfChild leaves out the address but keeps the country,
    // and Everything has both.
    for (auto tracking : {AmplitudeTracking::Nothing, AmplitudeTracking::OfChild, AmplitudeTracking::Everything}) {
        amplitude.SetTrackingOptions(tracking);
        manager.SendEvent({.Name = "seen", .Receivers = {Amplitude}});
        // No provider is registered for this receiver, so the event leaves no line.
        manager.SendEvent({.Name = "for nobody here", .Receivers = {AppsFlyer}});
    }
    desktop.Finish();
    for (const std::string& line : Split(File(), "\n"))
        if (!line.empty()) facts.push_back(PrintJson(ParseJson(line)["device"]));
    EXPECT_EQ(facts,
              (std::vector<std::string>{"{}", R"({"Country":"AT"})", R"({"Country":"AT","IPAddress":"$remote"})"}));
}

TEST_F(Analytics, WhatIsHeldBackUntilTheConsentHasALineOfItsOwn) {
    DesktopAnalytics desktop({.deviceId = [] { return "d1"; }});
    desktop.Start(path, 10'000);
    AmplitudeAdapter amplitude(desktop);
    AppsFlyerAdapter attribution(desktop);
    AnalyticsManager manager;
    manager.RegisterProvider(Amplitude, amplitude);
    manager.RegisterProvider(AppsFlyer, attribution);
    manager.OnEventSent.Add(&desktop, &DesktopAnalytics::OnEventSent);
    // What is held back reaches its service long after the manager has dealt with the event, so it
    // is reported by a signal of its own. Thus "installed" has two lines with one provider each,
    // while "paid", sent after the consent, has one line with both.
    attribution.OnHeldBackEventSent.Add(&desktop, &DesktopAnalytics::OnEventSent);
    manager.SendEvent({.Name = "installed", .Receivers = {Amplitude, AppsFlyer}});
    manager.PostConsentInitialise();
    manager.SendEvent({.Name = "won", .Receivers = {Amplitude}});
    manager.SendEvent({.Name = "paid", .Receivers = {Amplitude, AppsFlyer}});
    desktop.Finish();
    std::string lines;
    for (const std::string& line : Split(File(), "\n"))
        if (!line.empty())
            lines += ParseJson(line)["event"].get<std::string>() + PrintJson(ParseJson(line)["providers"]);
    EXPECT_EQ(lines, R"(installed["Amplitude"]installed["AppsFlyer"]won["Amplitude"]paid["Amplitude","AppsFlyer"])");
}

TEST_F(Analytics, TheFileStaysSmallAndWhole) {
    // The temporary stream is closed at the end of this statement, so the text is on the disk
    // before LinesFile opens it. Its last line is cut off and far longer than the limit.
    std::ofstream(path) << "{\"whole\":1}\n{\"cut\":" << std::string(10'000, '0');  // by a game that was killed
    LinesFile file(path, 60);
    // A line with a number of two digits takes 26 bytes with its line break. Two make 52 and fit
    // into 60, a third would make 78, so the file is moved to events.old.jsonl again and again.
    for (int i = 0; i < 40; ++i) {
        // A float widened to double would print as 0.4000000059604645; the file has to say 0.4.
        file.Add({{"number", i}, {"share", 0.4f}});
        file.Finish();
    }
    EXPECT_TRUE(File().ends_with("{\"number\":39,\"share\":0.4}\n"));
    EXPECT_LE(File().size(), 60);
    EXPECT_LE(File("/events.old.jsonl").size(), 60);
    // Both files must consist of whole lines, so the cut one may not survive in either.
    for (const std::string& line : Split(File("/events.old.jsonl") + File(), "\n"))
        if (!line.empty()) EXPECT_NO_THROW(ParseJson(line)) << line;
}

TEST_F(Analytics, AFullDiskLosesEventsAndNothingElse) {
    // On Linux this device can be opened, but every write to it fails for lack of space.
    LinesFile file("/dev/full", 1000);
    file.Add({{"number", 1}});
    file.Finish();
    EXPECT_TRUE(logged.contains("/dev/full cannot be written")) << logged;
}

TEST_F(Analytics, ALibraryThatFailsCostsOnlyItself) {
    std::string started;
    PluginManager plugins(
        {{.Name = "A", .Category = PluginCategory::Ads, .Initialise = [] { throw DataError("no key"); }},
         {.Name = "B", .Category = PluginCategory::Ads, .Initialise = [&] { started += "B"; }},
         {.Name = "C", .Category = PluginCategory::IAP, .Initialise = [&] { started += "C"; }}});
    plugins.Initialise(PluginCategory::Ads);
    // The second call does not start B again, so the text has one B. C belongs to another category
    // and goes on waiting.
    plugins.Initialise(PluginCategory::Ads);
    EXPECT_EQ(started, "B");
    EXPECT_EQ(plugins.Installed()[0].Status, PluginStatus::FailedToInitialize);
    EXPECT_EQ(plugins.Installed()[2].Status, PluginStatus::WaitingForInitialization);
}
