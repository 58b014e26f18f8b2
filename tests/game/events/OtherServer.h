/*
 * Gives a test a server that has just the events it writes, and a phone that plays them. Serve
 * turns a description into files in the content folder, starts the event on the calendar and keeps
 * it in event, which the other methods then use. Sees, Closes, TapsMedallion and Takes let the
 * phone run until the screen is as they want it, so a test calls them in the order in which a
 * player meets the popups. Meanwhile told gathers the outcomes, and what is seen gets inspected
 * for unfilled texts and missing pictures.
 */
#pragma once
#include "EventPhone.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/events/EventsRegistrar.h"
#include "game/events/home/EventMedallion.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/menu/HomeServices.h"

// A phone whose server describes its events in another way than ours: with keys in other letter case, texts that have
// places for times and prices, no pictures but that of the medallion, rules without a type, and prizes for everybody.
struct OtherServer : testing::Test, Tracked {
    // The order of these members matters: the folder has to exist before WithoutEvents fills it
    // for the server, and the server before the phone that talks to it.
    TemporaryFolder content;
    ServerOnWednesday server{WithoutEvents(content.path)};
    TemporaryFolder device;
    Phone phone{device, server};
    EventCalendar& calendar = *ServiceManager::Get<EventCalendar>();
    Ref<SharedEvent> event;  // the one that was served last
    std::string name;
    // Set by Serve when one of the type's texts speaks of a start or an end; Sees then expects the
    // countdown to use such a text.
    bool hasWordsForTime = false;
    std::string told;  // what analytics have heard of popups

    OtherServer() {
        RunningGame::HaveGifts();
        phone.Reach(30);
        Project().SignalBus->Subscribe<EventInteractionSignal>(this, [this](const EventInteractionSignal& signal) {
            told += fmt::format("{}: {}\n", signal.Context, signal.Outcome);
        });
    }
    void TearDown() override {
        // Whatever else was logged during the test makes it fail.
        for (const std::string& line : Split(phone.logged.Take(), "\n"))
            if (!line.contains("DLCService") && !line.contains("OTA file")) EXPECT_EQ(line, "");  // it has no packs
    }
    // Copies the content and then takes the events away, so that those of Serve are the only ones.
    // It returns the folder so that the server can be made from the call itself.
    static std::string WithoutEvents(const std::string& folder) {
        std::filesystem::copy("server/content", folder, std::filesystem::copy_options::recursive);
        std::filesystem::remove_all(folder + "/events");
        return folder;
    }

    // ---- Its events ----

    // `described` has the members of an event.json that make sense for this type.  Its texts read like their keys,
    // unless they are given.
    template<class T> void Serve(Json described, const Json& documents = Json::object()) {
        name = T::EventName;
        hasWordsForTime = false;
        const UnencryptedFileSystem files(content.path);
        auto add = [&](const std::string& key, const char* ending, const std::string& bytes) {
            ASSERT_TRUE(files.SaveFile(fmt::format("packs/events/{}/{}-1.{}", name, key, ending), bytes));
        };
        const std::string picture = *UnencryptedFileSystem("tests/game/events").LoadFile("plain.png");
        const Json given = described.value("texts", Json::object());
        Json texts = Json::object();
        // An object is made just to ask the type for its keys, so a new key gets its text without
        // a change here. The files have the keys in capitals, as RACEDESCLABELREL for
        // raceDescLabelRel, while the test's own texts are looked up as they are written in the
        // code.
        for (const EventKey& key : T(*Project().EventService, Made<EventSurroundings>()).Keys()) {
            const std::string written(key.name), other = InCapitals(written);
            const bool hasTime = other.contains("STARTSIN") || other.contains("ENDSIN");
            hasWordsForTime |= hasTime;
            // A text about time ends in {0}, which the game has to fill; otherwise Inspect finds
            // the brace.
            if (key.kind == EventKey::Text) texts[other] = given.value(written, hasTime ? written + " {0}" : written);
            if (key.kind == EventKey::Picture && other.contains("MEDALLION")) add(other, "png", picture);
            if (documents.contains(written)) add(other, "json", PrintJson(documents[written]));
        }
        described["texts"] = {{"en", texts}};
        Json view = Json::object();
        for (auto& [key, value] : described["view"].items()) view[InCapitals(key)] = value;
        described["view"] = view;
        described["type"] = T::TypeAndVersion;
        described["viewType"] = T::ViewType;
        described["fromLevel"] = 1;
        described["onlyForTesters"] = true;
        ASSERT_TRUE(files.SaveFile(fmt::format("events/{}/event.json", name), PrintJson(described)));

        do Await(calendar.StartNow(name, 60));  // on a busy machine its content may come too late
        while (!Project().EventService->GetEarliestEventByType<T>());
        event = Project().EventService->GetEarliestEventByType<T>();
    }
    static std::string InCapitals(std::string text) {
        for (char& letter : text) letter = char(std::toupper(letter));
        return text;
    }
    void End() { Await(calendar.EndNow(name)); }
    // Lets the phone run on while the task is open, instead of blocking the game that has to go on
    // meanwhile.
    void Await(const AnyTask& task) {
        phone.Until("an answer", [&] { return task.IsEnded(); });
    }
    // Makes a goal with one rule that compares with a constant, such as "<=" and 99.
    static Json Goal(const std::string& id, const std::string& comparator, int number, const std::string& type = "") {
        const Json rule = {{"collectable-item-rel", ""},
                           {"type", type},
                           {"comparator", comparator},
                           {"formula-type", "constant-type"},
                           {"values", Json::array({{{"value", number}}})}};
        return {{"type", "goal-v3"}, {"rel", id}, {"data", {{"rules", Json::array({rule})}}}};
    }
    // Without goals the list of rules stays empty and nothing has to be reached for the coins;
    // otherwise there is one rule for each goal.
    static Json Coins(const std::string& id, int coins, const std::vector<std::string>& goals = {}) {
        Json rules = Json::array();
        for (const std::string& goal : goals) rules.push_back({{"comparator", "isGoalComplete"}, {"goal-rel", goal}});
        const Json credit = {{"currency", "Coin"}, {"creditType", "Coin"}, {"quantity", coins}};
        return {{"type", "reward-v2"},
                {"rel", id},
                {"data",
                 {{"type", ""},
                  {"reward-view-rel", ""},
                  {"additional-unlock-criteria", "free"},
                  {"rules", rules},
                  {"credits", Json::array({credit})}}}};
    }

    // ---- Its player ----

    static Ref<AbstractPopupController> Popup() { return CurrentScene().PopupManager->CurrentPopup(); }
    static int CoinsOwned() { return Project().Player->Inventory.GetQuantity("Coin"); }

    // It opens by itself, or has been asked for.  Whatever else home has to say is closed.
    void Sees(const std::string& popup) {
        // A popup that still moves is given time. One at rest under another name is escaped and
        // the wait goes on, so a popup that the test should have looked at earlier is lost here.
        phone.Until(popup, [&] {
            if (!Popup() || !Popup()->IsAtRest()) return false;
            if (Popup()->Object().name == popup) return true;
            Popup()->Escape();
            return false;
        });
        Inspect(Popup()->Object());
        const Ref<SceneObject> countdown = Popup()->Object().Find("countdown");
        // Texts that the test does not give repeat their keys, so LabelRel among the words shows
        // that the event's own text is in use.
        if (countdown && countdown->IsActive() && hasWordsForTime)
            EXPECT_TRUE(countdown->Get<Label>()->Words().contains("LabelRel"))
                << popup << ": " << countdown->Get<Label>()->Words();
    }
    void Closes() {
        // The Ref becomes empty when the popup is gone, which ends the wait. The name for the
        // message is read while the popup still exists.
        const Ref<AbstractPopupController> shown = Popup();
        shown->Escape();
        phone.Until("the end of " + shown->Object().name, [&] { return !shown; });
    }
    // Its medallion shows that picture and these words.
    void SeesMedallion(const std::string& picture, const std::string& words) {
        Ref<EventMedallion> medallion;
        phone.Until("the medallion", [&] {
            for (const Ref<EventMedallion>& each : phone.game.engine.Root().GetAll<EventMedallion>())
                if (each->Shown() == event) medallion = each;
            // The medallion can be there while the event is still Loading, so the wait includes
            // the event's content.
            return medallion && event->CurrentState().Id != EventStates::Loading;
        });
        Inspect(medallion->Object());
        EXPECT_EQ(medallion->Object().Find("icon")->template Get<Image>()->picture, event->Picture(picture));
        EXPECT_TRUE(medallion->Object().Find("timeLabel")->template Get<Label>()->Words().contains(words))
            << medallion->Object().Find("timeLabel")->template Get<Label>()->Words();
    }
    void TapsMedallion() {
        phone.Until("the medallion", [&] {  // home may still have something else to say
            if (Popup()) Popup()->Escape();
            return !Popup() && HomeServices::Current().TakesPresses() && phone.ButtonInReach("EventMedallion");
        });
        phone.Press("EventMedallion");
    }
    // Opens each hamper with a tap, and takes what is in it.
    void Takes(int coins) {
        const int before = CoinsOwned();
        phone.Until("the prize", [&] {
            // The sum has to match exactly, so too many coins keep the wait from ending. An open
            // hamper does so too: Takes(0) clears one whose coins have been paid already.
            const bool isPaid = CoinsOwned() == before + coins;
            if (isPaid && !Popup().As<RewardHamperPopup>()) return true;
            if (Ref<SceneObject> claim = ObjectIdentifier::Find("ClaimButton"))
                claim->Get<Button>()->Press();
            else if (Popup())
                Popup()->Escape();
            return false;
        });
    }
    // Nobody reads "{0}", or sees a box in place of a picture.
    void Inspect(const SceneObject& shown) {
        for (const Ref<Label>& label : shown.GetAll<Label>())
            EXPECT_FALSE(label->Words().contains('{')) << shown.name << ": " << label->Words();
        EXPECT_EQ(fmt::format("{}", fmt::join(phone.game.engine.pictures.Missing(), " ")), "") << shown.name;
        for (const Ref<Image>& image : shown.GetAll<Image>())
            EXPECT_FALSE(IsWhiteBox(*image)) << shown.name << ": " << image->Object().name;
    }
    static bool IsWhiteBox(const Image& image) {
        const bool isPlain = image.picture.empty() && !image.sprite && image.color == Color();
        // The image itself or an ancestor without alpha or scale hides it, and what is hidden
        // cannot look like a box.
        for (const SceneObject* object = &image.Object(); object; object = object->Parent())
            if (object->alpha * object->scale == 0) return false;
        return isPlain && image.IsActive();
    }
};
