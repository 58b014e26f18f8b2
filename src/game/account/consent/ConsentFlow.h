#pragma once
#include "GdprService.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/ConsentManagement/ConsentManagementService.h"

// What a player has to answer before the first game: the terms, the age, and which partners may use his data.  Later
// starts ask only what is still open.  It runs over the launcher, while no service is ticked.
class ConsentFlow : public Tracked {
public:
    struct Surroundings {
        GdprService& gdpr;
        AgeGateService& ages;
        ConsentManagementService& partners;
        const ConnectivityService& connectivity;
        std::function<std::string()> downloadSize;  // that is still to come; empty for none
    };
    explicit ConsentFlow(Surroundings surroundings) : surroundings(std::move(surroundings)) {}

    Task<bool> IsNeeded();
    Task<bool> HasQuestions();
    Task<> Run();

private:
    Task<> AskForTerms();
    Task<> AskForAge();
    bool MayAskForPartners() const;
    const Surroundings surroundings;
};
