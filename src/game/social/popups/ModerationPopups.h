#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"
#include "game/social/Bans.h"
#include "game/social/TypedText.h"

// Says what the player may not do any more, and for how long.  Its texts are named after the ban.
class BanInfoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BanInfoPopup";
    static void Open(EBanInfoType type);

    void Setup(EBanInfoType type);
    void InitWithSpoofData() override { Setup(EBanInfoType::eCustomName); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> title, info;
    Ref<SceneObject> timer;
    Ref<TimerLabel> timeLeft;
};

// Says that what the player has typed can't be shown to others.
class ProfanityDetectedPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ProfanityDetectedPopup";
    static Task<> OpenAndWait(TypedText::Kind kind, bool isEmpty = false);

    void Setup(TypedText::Kind kind, bool isEmpty);
    void InitWithSpoofData() override { Setup(TypedText::Kind::Message, false); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> info;
};
