#pragma once
#include "RankedEvent.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"

class LeaderboardPodium;
class RewardView;

// A row of EventRanks.  One may be a line of text between the ranked players and those without a rank.
class EventRankRow : public RankView {
public:
    void ShowRow(const RankedRow& row);
    void ShowDivider(const std::string& text);
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void ShowPrize(std::size_t part);
    std::size_t PartInTurn() const;

    std::vector<RewardCredit> prize;  // whose parts show one after another, at the same time in all rows
    std::size_t shownPart = 0;
    Ref<SceneObject> rankContent;
    Ref<Label> rankDivider;
    Ref<Image> rankScoreIcon;
    Ref<RewardView> rankPrize;
};

// The table of an event's board.  The player's own row stays in sight.
class EventRanks : public Component {
public:
    std::string DividerDescriptionText;  // over those without a rank; empty: there is no such line
    Event<> retry;                       // "Try again" was pressed

    void Show(std::vector<RankedRow> rows);
    void ShowLoading() { rankList->ShowLoading(); }
    void ShowFailed() { rankList->ShowFailed(); }
    void Created() override;
    void Describe(Fields& fields) override;

private:
    Ref<ListView> rankList;
    Ref<LongList> rankRows;
};

void ShowOnPodium(LeaderboardPodium& podium, const std::vector<RankedRow>& rows);  // the first three
