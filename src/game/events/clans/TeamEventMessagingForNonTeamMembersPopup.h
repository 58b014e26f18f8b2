#pragma once
#include "ClanEvent.h"
#include "game/events/popups/EventPopup.h"

// Invites a player without a clan to look for one, as the event is for clans.
class TeamEventMessagingForNonTeamMembersPopup : public PopupOf<ClanEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TeamEventMessagingForNonTeamMembersPopup";
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/TeamEventMessagingForNonTeamMembersPopup"; }
    void OnSetup() override;
    void OnViewTeamsPressed();
    Ref<SceneObject> chatHint;
    Ref<Label> button;
};
