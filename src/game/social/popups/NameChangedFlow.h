#pragma once
#include "engine/Widgets.h"
#include "game/framework/Flow.h"
#include "game/framework/popups/AbstractPopupController.h"

class Player;

ENUM(ChangedName, Player, Clan);

// Tells the player that moderators have changed his name, or his clan's name or description.
class NameChangedPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/NameChangedPopup";
    void Setup(ChangedName whose);
    void InitWithSpoofData() override { Setup(ChangedName::Player); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> title, descriptionText;
};

// Shows that once for each change, on the home screen.
class NameChangedFlow : public Flow {
public:
    NameChangedFlow(::Player& player, ChangedName whose) : player(player), whose(whose) {}
    std::string GetFlowName() const override {
        return whose == ChangedName::Player ? "NameChangedFlow" : "ClanNameChangedFlow";
    }
    bool IsDue() const { return TimeOfChange() > Told(); }
    Routine Run() override;

private:
    std::int64_t TimeOfChange() const;  // 0: there was none
    std::int64_t& Told() const;         // the last change that the player has heard of
    ::Player& player;
    const ChangedName whose;
};
