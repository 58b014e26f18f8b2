/*
 * Compares the settings of the event with the levels that exist and with the server's leagues, and
 * gathers a line of text for each mismatch. CheckEndOfContent looks at the whole and hands each
 * segment's definition to CheckDefinition. An empty result means that no complaint was found.
 */
#include "EndOfContentCheck.h"

static std::vector<std::string> CheckDefinition(const QJEventDefinition& event, const LevelLibrary& library,
                                                const std::vector<EndOfContentCycle>& leagues) {
    // This complaint stands alone, because At divides by the distance between cycles and needs a
    // definition that has passed here.
    if (const char* complaint = EndOfContentCycle::ComplaintAbout(event)) return {complaint};
    std::vector<std::string> complaints;
    if (event.eocLevelBarrier != library.GetLevelCount())  // else levels are never reached, or the league never begins
        complaints.push_back(fmt::format("its eocLevelBarrier is {}, and the last level is {}", event.eocLevelBarrier,
                                         library.GetLevelCount()));
    // A longer distance leaves a gap after each cycle, a shorter one lets the next begin too
    // early.
    if (event.repeatTime != EndOfContentCycle::LengthOf(event))
        complaints.push_back("its cycles leave gaps, or overlap");
    if (!ReplayLevels(event, event.eocLevelBarrier, library, event.cycleStart, nullptr).At(0))
        complaints.push_back("no level may return");
    // At gives the cycle in which the league starts, or a later one. With cycles of 100 from 0, a
    // league from 90 to 110 gets 0 to 100 and fails by its end.
    for (const EndOfContentCycle& league : leagues) {
        const EndOfContentCycle cycle = EndOfContentCycle::At(event, league.start);
        if (league.start < cycle.start || cycle.end < league.end)
            complaints.push_back(fmt::format("the league from {} lies in no cycle",
                                             DateTime::FromEpochSeconds(std::uint64_t(league.start)).ToText()));
    }
    return complaints;
}

std::vector<std::string> CheckEndOfContent(const LegacyQJEventServiceSettingsModel& settings,
                                           const LevelLibrary& library, const std::vector<EndOfContentCycle>& leagues,
                                           const EndOfContentEventData& levels) {
    std::vector<std::string> complaints;
    // Without leagues the loop in CheckDefinition has nothing to compare, so this needs a line of
    // its own.
    if (leagues.empty()) complaints.push_back("the server has no league for it");
    if (settings.Events.empty()) complaints.push_back("the settings have no event");
    for (const auto& group : settings.Events)
        for (const auto& segment : group.segmentedEventDefinitions)
            std::ranges::move(CheckDefinition(segment.eventDefinition, library, leagues),
                              std::back_inserter(complaints));
    for (auto list :
         {&levels.easyLevels, &levels.mediumLevels, &levels.mediumWsbLevels, &levels.hardLevels, &levels.hardWsbLevels})
        for (int level : *list)
            if (!library.GetLevelDescription(level)) complaints.push_back(fmt::format("there is no level {}", level));
    return complaints;
}
