#pragma once
#include "game/framework/Flow.h"

class EndOfContentAtHome;
class QJEventService;

// Tells whoever has won the last level what comes now: the curtain closes on his kitchen and opens on the league, which
// welcomes him.  If he leaves before, his next visit begins with it.
class IntroduceVIPLeagueFlow : public Flow {
public:
    IntroduceVIPLeagueFlow(const QJEventService& events, EndOfContentAtHome& home) : events(events), home(home) {}
    std::string GetFlowName() const override { return "IntroduceVIPLeagueFlow"; }
    static bool HasNews(const QJEventService& events);
    Routine Run() override;

private:
    const QJEventService& events;
    EndOfContentAtHome& home;
};
