/*
 * Plays a person at a device: the game is stepped until something appears, and is then touched or
 * typed into, so a test reads as a list of what the player does. Each constructor connects at
 * once, before the test's own lines run. SignIn counts an attempt in begun and its callback in
 * completed, and Finish waits until the two are equal. A popup that ends an attempt must therefore
 * be answered before Finish is called, or the wait runs out.
 */
#pragma once
#include "engine/TextEntry.h"
#include "game/OnlineSession.h"
#include "game/account/signin/SocialFlow.h"
#include "game/save/PlayerStateController.h"

// A device whose player links an account, and answers the questions that this may raise.
struct Phone : OnlineSession {
    Phone(const std::string& folder, const NetworkSettings& network) : OnlineSession(folder, network) { Connect(); }
    Phone(const TemporaryFolder& folder, TestServer& server, std::vector<std::string> locales = {})
        : OnlineSession(folder.path, server.settings, false, std::move(locales)) {
        Connect();
    }

    void Until(const std::string& what, std::function<bool()> condition) {
        // The condition is asked before the first step, so one that already holds costs no time.
        // After 36'000 steps the wait throws with the log in its message, so a hang becomes a
        // failed test.
        for (int steps = 0; !condition(); Step()) {
            if (++steps > 36'000) throw std::runtime_error("waited in vain for " + what + "\n" + logged.Take());
            BackgroundWork::AwaitNextEnd(1ms);
        }
    }
    static int Level() { return Project().Player->LevelToPlay(); }
    static GameManagerService& Client() { return *ServiceManager::Get<GameManagerService>(); }
    void Reach(int level) {
        Project().Player->SetLevelToPlay(level);
        Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
    }
    void Touch(const std::string& key) {
        Until(key, [&] { return ObjectIdentifier::Find(key) != nullptr; });
        Press(key);
    }
    void Type(const std::string& entry, const std::string& text) {
        Until(entry, [&] { return Find(entry) != nullptr; });
        auto field = Find(entry)->Get<TextEntry>();
        field->SetText(text);
        // The event is raised here so that listeners hear of the text as they would from a
        // player's typing.
        field->changed.Raise(text);
    }
    void SignIn(const std::string& name = "anna") {
        ++begun;
        Until("the connection", [] { return Client().AuthenticatedAndOnline(); });
        SocialFlow::Current()->LinkToFacebook("a test", [this] { ++completed; });
        Type("nameEntry", name);
        Touch("TestSignInButton");
    }
    void Finish() {  // whatever was begun
        // A callback that ran twice could carry completed past begun, and this wait would then end
        // in the exception of Until.
        Until("the end", [&] { return completed == begun; });
        EXPECT_NE(Made<PlayerStateController>().State(), BusyState::SocialLinking);
    }
    void Confirm(const std::string& choice) {
        Touch(choice);
        // The leading space belongs to the input: the confirmation has to go through in spite of
        // it.
        Type("wordEntry", " COOK");
        Touch("ConfirmSaveButton");
    }
    int begun = 0, completed = 0;
};
