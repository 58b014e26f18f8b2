#pragma once
// Signals about the application's life cycle, and about the player's profile for analytics.
#include "base/Base.h"

using SignalProperties = std::map<std::string, Json>;  // texts, numbers and switches by name

struct AppLaunchedSignal {
    std::string NotificationType, NotificationContext;  // of the notification that opened it, if any
};
struct AppPausedSignal {};
struct AppResumedSignal {};
struct AppClosedSignal {};
struct FirstLaunchSignal {};
struct PlayerWillWriteToDiskSignal {};
struct AnalyticsInitializedSignal {};

struct D1RetainedSignal {};
struct D3RetainedSignal {};
struct D7RetainedSignal {};
struct Milestone50Signal {};
struct Milestone140Signal {};
struct PotentialSpenderSignal {};
struct PredictedSpenderSignal {};
struct RepeatedSpenderSignal {};
struct CheckInSignal {
    int DaysInARow = 0;
};
struct FTUESignal {  // a step of the first session
    std::string Stage, StepName;
    int StepNumber = 0, TimeTaken = 0, LevelID = 0;
};

// An analytics event that the sender names.
struct GenericEventSignal {
    std::string EventName;
    SignalProperties Properties = {};
};
struct SignUpSignal : GenericEventSignal {};

struct GDPRAcceptedSignal {
    int TimesTermsWereOpen = 0;
};
struct GdprPopupShownSignal {};
struct GDPRAdvertShownSignal {  // the player was asked about personal ads
    std::string Context, Type;
    int TimesShown = 0, NumAttemptsGDPR = 0, NumAttemptsIDFA = 0;
    std::string PreviousStateGDPR, PreviousStateIDFA;
    bool AcceptedVantrelPopup = false, ShownSystemPopup = false, AcceptedSystemPopup = false;
};
struct AgeGatePopupShownSignal {};
struct RateUsSignal {
    std::string Context;
    bool IsInitial = false;
    std::string PressedContext;
};
