#pragma once
#include "base/Base.h"

// One level, played to its end.
struct AutobotLevelAttempt {
    int levelID = 0, movesUsed = 0, movesRemaining = 0;
    bool passed = false;
    int score = 0;
    std::string filename;
    int stars = 0;  // for the table; the report does not hold it

    void Describe(Fields& fields);
};

// Collects the attempts of a balancing run, and presents them one by one or summed up for each level.
class AutobotBalanceReporter {
public:
    void Reset() { attempts.clear(); }
    void AddReport(AutobotLevelAttempt attempt) { attempts.push_back(std::move(attempt)); }
    const std::vector<AutobotLevelAttempt>& Attempts() const { return attempts; }

    void FlushReports(const LogSink& log) const;  // writes the report, and keeps the attempts
    std::string Report() const;                   // a JSON array
    std::string Table() const;  // a line for each level; moves left and stars are the means of its wins

private:
    std::vector<AutobotLevelAttempt> attempts;
};
