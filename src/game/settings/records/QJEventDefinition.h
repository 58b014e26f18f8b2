#pragma once
#include "game/records/Reward.h"
#include "game/settings/targeting/ValidationCriteria.h"

// Simulated competitors of one kind.
struct EventBotDefinition {
    float engagement = 0;  // score per minute of the weakest
    int botCount = 0;

    void Describe(Fields& fields) {
        fields("engagement", engagement);
        fields("botCount", botCount);
    }
};

// An event that the settings define, and not the catalogue.  Times are seconds since 1970, durations seconds.
struct QJEventDefinition {
    int cycleStart = 0, start = 0, end = 0;
    int duration = 0;     // 0: from start to end
    int repeatCount = 0;  // 0: it runs once; negative: for ever
    int repeatTime = 0, cooldown = 0;
    int minPlayerLevel = 0, maxPlayerLevel = 0;  // experience levels; a maximum below 1 is none
    int minProgressLevel = 0, maxProgressLevel = 0;
    std::string theme;
    int scorePerAction = 0;  // trophies for a won level
    int eocLevelBarrier = 0,
        eocAutoLevelBarrierIncrease = 0;  // where the content ends, and how far that moves with each cycle
    int eocMinLevel = 0;                  // the levels up to here are never replayed, nor are those of the two lists
    std::vector<std::string> eocBlacklistIds;
    std::vector<int> eocBlacklistNumbers;
    std::vector<Reward> rewards;  // by final position
    std::vector<EventBotDefinition> bots;
    std::vector<std::string> bespokeLevels;
    int ignoreRecentAmountOfLevels = 0;

    void Describe(Fields& fields) {
        fields("cycleStart", cycleStart);
        fields("start", start);
        fields("end", end);
        fields("duration", duration);
        fields("repeatCount", repeatCount);
        fields("repeatTime", repeatTime);
        fields("cooldown", cooldown);
        fields("minPlayerLevel", minPlayerLevel);
        fields("maxPlayerLevel", maxPlayerLevel);
        fields("minProgressLevel", minProgressLevel);
        fields("maxProgressLevel", maxProgressLevel);
        fields("theme", theme);
        fields("scorePerAction", scorePerAction);
        fields("eocLevelBarrier", eocLevelBarrier);
        fields("eocAutoLevelBarrierIncrease", eocAutoLevelBarrierIncrease);
        fields("eocMinLevel", eocMinLevel);
        fields("eocBlacklistIds", eocBlacklistIds);
        fields("eocBlacklistNumbers", eocBlacklistNumbers);
        fields("rewards", rewards);
        fields("bots", bots);
        fields("bespokeLevels", bespokeLevels);
        fields("ignoreRecentAmountOfLevels", ignoreRecentAmountOfLevels);
    }
};

struct QJSegmentedEventDefinition {
    ValidationCriteria validationCriteria;
    QJEventDefinition eventDefinition;

    void Describe(Fields& fields) {
        fields("validationCriteria", validationCriteria);
        fields("eventDefinition", eventDefinition);
    }
};

// One event, with its definitions for different players in order of preference.
struct QJSegmentedEventDefinitionGroup {
    std::string id, type;
    std::vector<QJSegmentedEventDefinition> segmentedEventDefinitions;

    void Describe(Fields& fields) {
        fields("id", id);
        fields("type", type);
        fields("segmentedEventDefinitions", segmentedEventDefinitions);
    }
};
