/*
 * Compares the time of the latest name change in the cached profile with the time of the last one
 * announced, and shows a popup if it is newer. One flow handles either the player's name or the
 * clan's, and whose selects both the time read and the field written. The new time is stored only
 * after the announcement has ended, so one that was cut short is due again.
 */
#include "NameChangedFlow.h"

#include "engine/Screen.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/gamemanager/PlayerProfileModels.h"

#include <charconv>

void NameChangedPopup::Setup(ChangedName whose) {
    const bool isPlayers = whose == ChangedName::Player;
    title->text = isPlayers ? "Heading[NameChanged_Player]" : "Heading[NameChanged_Clan]";
    descriptionText->text = isPlayers ? "Info[NameChanged_Player]" : "Info[NameChanged_Clan]";
}

void NameChangedPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("descriptionText", descriptionText).Required();
}

std::int64_t NameChangedFlow::TimeOfChange() const {
    const auto* profile = player.Model<PlayerBehaviour>()->CachedRemotePlayerProfile();
    if (!profile) return 0;
    const std::string time = whose == ChangedName::Player
                                 ? profile->playerNameChanged.value_or(PlayerNameChangedModel()).updatedAt
                                 : profile->clanNameChanged.value_or(ClanNameChangedModel()).updatedAt;
    // from_chars leaves the zero in place if the text is empty or doesn't begin with a number, and
    // zero counts as no change.
    std::int64_t seconds = 0;
    std::from_chars(time.data(), time.data() + time.size(), seconds);
    return seconds;
}

// Gives a reference, so that IsDue compares with the same field that Run writes.
std::int64_t& NameChangedFlow::Told() const {
    Ref<PlayerBehaviour> behaviour = player.Model<PlayerBehaviour>();
    return whose == ChangedName::Player ? behaviour->NameChangedAt : behaviour->ClanNameChangedAt;
}

Routine NameChangedFlow::Run() {
    if (!IsDue()) co_return;
    // Read before the popup opens: if the change at 100 is being shown and one at 150 arrives, 100
    // is stored, and the later one is still due.
    const std::int64_t changed = TimeOfChange();
    co_await Announce([this] {
        // The signal is sent only if the profile has a ban on custom names; without an end, it
        // counts as permanent.
        if (const auto& ban = player.Model<PlayerBehaviour>()->CachedRemotePlayerProfile()->customNameBan)
            Fire(AntiSocialBehaviourSignal{.Context = whose == ChangedName::Player ? "Name" : "Clan",
                                           .IsPermanent = !ban->End()});
        auto popup = LoadScreen<NameChangedPopup>(NameChangedPopup::PopupPath);
        popup->Setup(whose);
        return popup;
    });
    Told() = changed;
}
