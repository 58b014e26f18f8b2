#pragma once
// The steps by which features draw attention to themselves when the player comes home.  Each asks its slot of
// HomeServices, and ends at once when that is empty or has nothing to show.
#include "game/framework/Flow.h"

class AbstractPopupController;
struct HomeServices;

struct FeatureIntroFlow : Flow {
    explicit FeatureIntroFlow(HomeServices& home) : home(home) {}
    HomeServices& home;
};

struct PresentTutorialFlow : FeatureIntroFlow {  // from here on, lessons of the home screen may begin
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "PresentTutorialFlow"; }
    Routine Run() override;
};

struct ClanStateChangeFlow : FeatureIntroFlow {  // the clan has taken the player in, or given them another rank
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "ClanStateChangeFlow"; }
    static bool HasNews(const HomeServices& home);
    Routine Run() override;
};

struct CollectShopIntroFlow : FeatureIntroFlow {
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "CollectShopIntroFlow"; }
    Routine Run() override;
};

struct CollectShopDoubleCurrencyWithAdFlow : FeatureIntroFlow {
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "CollectShopDoubleCurrencyWithAdFlow"; }
    Routine Run() override;
};

struct CrossPromoFlow : FeatureIntroFlow {  // another game, once after each level that was given up
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "CrossPromoFlow"; }
    Routine Run() override;
};

struct GiveawayProgressionEventReminderFlow : FeatureIntroFlow {
    using FeatureIntroFlow::FeatureIntroFlow;
    std::string GetFlowName() const override { return "GiveawayProgressionEventReminderFlow"; }
    Routine Run() override;
};
