#pragma once
#include "game/framework/Flow.h"
#include "game/menu/HomeServices.h"

// What home says by itself on a visit: first its steps, which show what the last level has left behind, then the news
// of the features.  The menu is locked while steps run.
class HomeAnnouncer : public Tracked {
public:
    HomeAnnouncer(HomeServices& services, IHomeScreenContext& page) : services(services), page(page) {}

    // ---- Steps.  Each of these replaces the present sequence ----
    void PrepareSteps(const std::vector<HomeFlowTypes>& order, float pause);  // they start with Update
    void RunStep(HomeFlowTypes type, float pause);
    void StopSteps();  // the menu stays locked until there are others
    void RunAd(std::shared_ptr<Flow> ad);
    void DoWithoutSteps() { areStepsOver = true; }
    void End();  // of the visit

    void Update();  // starts the steps once the scene is revealed
    bool AreStepsOver() const { return areStepsOver; }
    bool IsBusy() const { return services.runningSteps != nullptr; }
    bool HasStepsToCome() const { return sequence && sequence->HasAnyFlows(); }

    void TellNews();  // each frame on the home page: asks the features for theirs, until one has opened a popup

private:
    FlowSequence& NewSequence();
    void OnStepsEnded();
    bool MaySpeak() const;

    HomeServices& services;
    IHomeScreenContext& page;
    std::unique_ptr<FlowSequence> sequence;
    FlowSequence lateNews;
    bool areStepsReady = false, areStepsOver = false;
};
