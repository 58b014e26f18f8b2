/*
 * Makes the subjects by which a message finds out whether it has something to speak of. A subject
 * looks at the current state when it is asked, and gives a Fill that later puts this state into
 * the widgets of the loaded screen, or nullptr if no fitting event is available.
 */
#include "PlayOnSubjects.h"

#include "HotStreakContent.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/popups/EventPopup.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/events/rewardtrack/RewardTrackProgressBar.h"
#include "game/progression/winstreak/WinStreakPopup.h"

PlayOnMessages::Subject PlayOnSubjects::WinStreak(const WinStreakEventController& streak) {
    return [&streak]() -> PlayOnMessages::Fill {
        // This subject has a Fill every time, so it never rules its message out. The streak is
        // read only when the screen is filled.
        return [&streak](SceneObject& content) {
            content.GetInChildren<WinStreakBoostUI>()->Setup(streak.BoostData(), streak.GetState());
        };
    };
}

PlayOnMessages::Subject PlayOnSubjects::HotStreak(const EventService& events) {
    return [&]() -> PlayOnMessages::Fill {
        const auto streaks = QJEventServiceHelper::Of<HotStreakEvent>(QJEventServiceHelper::GetAvailableEvents(events));
        if (streaks.empty()) return nullptr;
        // The Fill keeps the event found here and does not search again, so the screen shows the
        // one for which the message was chosen.
        return [event = streaks.front()](SceneObject& content) { content.Get<HotStreakContent>()->Setup(*event); };
    };
}

PlayOnMessages::Subject PlayOnSubjects::RewardTrack(const EventService& events) {
    return [&]() -> PlayOnMessages::Fill {
        const auto tracks =
            QJEventServiceHelper::Of<RewardTrackEvent>(QJEventServiceHelper::GetAvailableEvents(events));
        // With nullptr, TryGetMessage moves on to the next message of the settings.
        if (tracks.empty()) return nullptr;
        return [event = tracks.front()](SceneObject& content) {
            EventSkin::Dress(content, *event);
            content.GetInChildren<RewardTrackProgressBar>()->Show(event->Tiers(), event->FillWithThisLevel());
        };
    };
}
