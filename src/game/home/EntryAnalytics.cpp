/*
 * Compares the player's saved behaviour, coins and reached level with fixed conditions and fires
 * signals for those that are met. The first launch is handled before the others and is recognised
 * by a FirstBootDate of 0.
 */
#include "EntryAnalytics.h"

#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

// The flag changes only when the condition holds, as && otherwise stops before std::exchange, so a
// later entry can still fire the signal.
static void FireOnce(bool& wasFired, bool isDue, const auto& signal) {
    if (isDue && !std::exchange(wasFired, true)) Fire(signal);
}

void RecordEntryAnalytics(Player& player, const AppVersion& version) {
    PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    if (behaviour.FirstBootDate == 0) {
        behaviour.FirstBootDate = TimeUtils::GetUtcNow();
        behaviour.FirstBootAppVersion = version;
        Fire(FirstLaunchSignal{});
    }
    int days = behaviour.DaysSinceInstall(), daysInARow = behaviour.GetUpdatedDaysInARowReturned();
    int level = player.ReachedLevel();
    FireOnce(behaviour.PotentialSpender, days > 0 && player.Inventory.GetQuantity("Coin") < 100,
             PotentialSpenderSignal{});
    // These test for the exact day: whoever enters on day 0 and next on day 3 fires
    // D3RetainedSignal, but not D1RetainedSignal.
    FireOnce(behaviour.Returned1DayAfterInstall, days == 1, D1RetainedSignal{});
    FireOnce(behaviour.Returned3DayAfterInstall, days == 3, D3RetainedSignal{});
    FireOnce(behaviour.Returned7DayAfterInstall, days == 7, D7RetainedSignal{});
    FireOnce(behaviour.Returned3DaysInARow, daysInARow == 3, CheckInSignal{3});
    FireOnce(behaviour.Returned7DaysInARow, daysInARow == 7, CheckInSignal{7});
    FireOnce(behaviour.MileStone50Reached, level == 50, Milestone50Signal{});
    FireOnce(behaviour.MileStone140Reached, level == 140, Milestone140Signal{});
    player.TryFireFTUEAnalytic("PlayScreen", level);
}
