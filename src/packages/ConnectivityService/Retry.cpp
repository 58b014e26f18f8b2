/*
 * Calls tryAgain after a failure, once a pause that depends on the number of failures is over and
 * the connection allows it.
 */
#include "Retry.h"

#include "packages/CommunicationServices/Utils/BackOff.h"

void Retry::Failed() {
    // Further failures during a wait neither count nor lengthen it.
    if (IsWaiting()) return;
    ++failures;
    waiting = WaitAndTryAgain();
}

void Retry::Succeeded() {
    failures = 0;
    std::exchange(waiting, {}).Stop();
}

Routine Retry::WaitAndTryAgain() {
    const double due = MainLoop::Current().realTime + SecondsOfPause();
    const int recoveries = connectivity->Recoveries();
    // A recovery cuts the pause short, but ConnectionStatus must still agree.
    auto isDue = [&] { return MainLoop::Current().realTime >= due || connectivity->Recoveries() != recoveries; };
    do co_await NextFrame();
    while (!isDue() || !connectivity->ConnectionStatus());
    waiting = {};  // it may fail again before this returns
    tryAgain();
}

double Retry::SecondsOfPause() const {
    const DateTime now;
    const DateTime due =
        BackOffFunctions::FullJitterBackOff(now, failures - 1, pause.firstSeconds, pause.longestSeconds);
    // The first pause is added to the back-off: 2 seconds and a back-off of 3 give 5.
    return double(pause.firstSeconds) + std::chrono::duration<double>(due - now).count();
}
