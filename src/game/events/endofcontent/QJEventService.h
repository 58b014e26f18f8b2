#pragma once
#include "EndOfContentEvent.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/save/IEndOfContent.h"

// The events that the settings define, without the server's calendar.  There is one kind of them, for players who have
// won all levels.
class QJEventService : public IMetaGameFeature,
                       public ILevelResultListener,
                       public IWinLoseItemsProvider,
                       public IEndOfContent {
public:
    explicit QJEventService(EndOfContentEvent::Surroundings game) : game(std::move(game)) {}
    void RefreshEventPool();  // from the settings, for the player as he is now

    Ref<EndOfContentEvent> EndOfContent() const { return event.get(); }
    Ref<EndOfContentEvent> ActiveEndOfContent() const { return event && event->IsActive() ? event.get() : nullptr; }
    bool IsInEndOfContent() const { return event && event->IsVisible(); }

    void OnFrame();
    std::optional<State> EndOfContentState() const override;

    void LevelEntered(GameProgressionMode mode) override;
    void LevelWon(GameProgressionMode mode) override;
    bool HasItemsToLose() const override { return IsInEndOfContent(); }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const override {
        GetItemsToLose(items, accepted);
    }

private:
    const EndOfContentEvent::Surroundings game;
    std::unique_ptr<EndOfContentEvent> event;
};
