/*
 * Declares the popup that ranks the clans and the one that lists a clan's members. The ranking one
 * fits into RankedEventPopup by overriding its setup, rows and sample ranks. The other is opened
 * through its static Open, which sets it up, fills it and shows it in that order.
 */
#pragma once
#include "CompetitiveTeamEvent.h"
#include "game/events/leagues/RankedEventPopup.h"

// The ranks of the clans.  A press on one offers the clan and its members.
class CompetitiveTeamEventMainPopup : public RankedEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveTeamEventMainPopup";
    void InitWithSpoofData() override { SetupSample<CompetitiveTeamEvent>(); }

private:
    void OnSetup() override;
    std::vector<RankedRow> Rows() const override;
    void MakeUpRanks(RankedEvent& event) override;
};

// What the members of one clan have won for it.
class CompetitiveTeamEventContributorsPopup : public PopupOf<CompetitiveTeamEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveTeamEventContributorsPopup";
    static void Open(Ref<CompetitiveTeamEvent> event, const ClanDataModel& clan, const ClanMembers& members,
                     const std::vector<ScoreModel>& scores);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/ContributorsPopup"; }
    void OnSetup() override;
    void Fill(const ClanDataModel& clan, const ClanMembers& members, const std::vector<ScoreModel>& scores);
    void ShowMembers();
    void OnTeamInfoPressed();

    // These three are set together in Fill and are empty until then; ShowMembers and
    // OnTeamInfoPressed read them later.
    std::string clanId;
    ClanMembers members;
    std::vector<ScoreModel> scores;
    Ref<Label> clanName, memberCount;
    Ref<Image> clanBadge;
    Ref<EventRanks> ranks;
};
