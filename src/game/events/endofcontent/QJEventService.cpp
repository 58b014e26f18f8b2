/*
 * Keeps the one event that the settings yield and passes frames and level results on to it.
 * RefreshEventPool has to run first; until it finds an event, the other methods do nothing or
 * report none.
 */
#include "QJEventService.h"

#include "EndOfContentGMCEvent.h"
#include "LegacyQJEventServiceSettingsModel.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/level/LevelServices.h"

void QJEventService::RefreshEventPool() {
    // Dropped first, so that settings without a fitting group leave no old event behind. The first
    // group that yields an event wins, and a later one is tried only if Create gave none.
    event.reset();
    const auto settings = game.level.remoteSettings.GetDataModelCopy<LegacyQJEventServiceSettingsModel>();
    for (const QJSegmentedEventDefinitionGroup& group : settings.Events)
        if (group.type != "EndOfContent")
            Log(LogLevel::Warn, fmt::format("Couldn't find a builder for event type '{}'", group.type));
        else if (!event)
            event = EndOfContentEvent::Create(group, game);
}

void QJEventService::OnFrame() {
    if (event) event->Update();
}

std::optional<IEndOfContent::State> QJEventService::EndOfContentState() const {
    if (!event) return std::nullopt;
    const auto stage = event->StageToPlay();
    return State{.levelIndex = stage ? std::optional(stage->level) : std::nullopt,
                 .barrierLevel = event->GetBarrier(),
                 .isActiveAndVisible = event->IsVisible()};
}

void QJEventService::LevelEntered(GameProgressionMode) {
    if (event && !game.level.IsPlayingMiniGame()) event->LevelEntered();
}

void QJEventService::LevelWon(GameProgressionMode mode) {
    // Wins on a side map don't count, although LevelEntered passes such levels on.
    if (event && mode != GameProgressionMode::SideMap && !game.level.IsPlayingMiniGame()) event->LevelWon();
}

void QJEventService::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    // Being in the end of content implies that there is an event, which the lines below rely on.
    // GetItemsToWin comes here too, so both lists show the same trophies.
    if (!IsInEndOfContent() || !HasFlags(accepted, WinLossRewardIconFlag::EndOfContent)) return;
    const int trophies = event->Definition().scorePerAction;
    items.push_back(event->League() ? BaseEventMetaInfo::ItemOf(*event->League(), "trophy", trophies)
                                    : WinLoseItem{.picture = "trophy", .quantity = trophies});
}
