#pragma once
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/services/IEndOfContentAtHome.h"
#include "game/menu/services/IHomeListener.h"

class EventService;
class LevelServices;
class QJEventService;
class VIPLeagueHUD;

// The home screen in the time of the Chef League.  It has the league's theme, which gives way when the league ends or
// the player furnishes his kitchen.  A curtain hides each change.
class EndOfContentAtHome : public Tracked, public IHomeListener, public IEndOfContentAtHome {
public:
    EndOfContentAtHome(const QJEventService& events, const EventService& leagues, LevelServices& level);
    void TakeUpPlayer();  // between two scenes, when the events were made anew

    std::optional<State> LeagueState() const override;
    void ResetHidden() override;
    bool MakeWayForKitchen(std::function<void()> onGone) override;
    bool ReturnAfterKitchen() override { return PutThemeOnIfDue(); }

    bool PutThemeOnIfDue();  // true: it comes, behind a curtain
    void UpdateEventStates() override;
    void OnHomeIdle() override;

private:
    bool IsThemeDue() const;
    void PutThemeOn();
    void TakeThemeOff(std::function<void()> behindCurtain = nullptr);
    void ChangeTheme(bool isForLeague, std::function<void()> action);
    void OnThemeChanged();
    Ref<VIPLeagueHUD> Medallion() const;
    void ShowScenery(HomeScreenEnvironmentEnum environment) const;

    const QJEventService& events;
    const EventService& leagues;
    LevelServices& level;
    std::string theme;
    bool isThemeOn = false;
    std::function<void()> behindCurtain;
};
