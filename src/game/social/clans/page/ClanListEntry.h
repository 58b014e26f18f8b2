#pragma once
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "packages/gamemanager/ClanModels.h"

class ListView;

// A clan in a list.  A press shows all about it, and from there the player may join.
class ClanListEntry : public Component {
public:
    void Setup(const ClanDataModel& clan, const std::string& context);
    void RefreshPendingStatus();  // he may have joined it, or asked to
    void Describe(Fields& fields) override;

private:
    void OnEntryPressed();
    Task<> ShowClan();

    ClanDataModel clan;
    std::string context;
    bool isOpening = false;
    Ref<Label> clanName, clanDetail, clanMemberCount;
    Ref<Image> clanBadge;
    Ref<SceneObject> joinButton, viewButton, requestSentMessage;
};

// The rows of a list of clans.  The context says for analytics what list it is.
void ShowClans(ListView& list, const Template<ClanListEntry>& row, const std::vector<ClanDataModel>& clans,
               const std::string& context);
// Those that the server recommends to a player who has none.
Routine ShowRecommendedClans(Ref<ListView> list, Template<ClanListEntry> row, std::string context);
void RefreshPendingStatus(ListView& list);
