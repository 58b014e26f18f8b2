/*
 * Asks the player for a name through a callback, and turns the answer into a login result; an
 * empty name means cancelled.
 */
#include "TestSignIn.h"

static Task<std::string> AskForName(const std::function<void(TestSignIn::Answered)>& askPlayer) {
    auto answer = std::make_shared<TaskSource<std::string>>();
    // Taken before the lambda moves answer away, which leaves the pointer null.
    Task<std::string> name = answer->task;
    askPlayer([answer = std::move(answer)](const std::string& given) { answer->Finish(given); });
    return name;
}

Task<LoginResult> TestSignIn::Login() {
    if (!askPlayer) co_return LoginResult::UnknownError;
    try {
        name = co_await AskForName(askPlayer);
    } catch (const TaskCancelled&) { name.clear(); }  // the question has gone with its scene
    co_return IsLoggedIn() ? LoginResult::Success : LoginResult::Cancelled;
}
