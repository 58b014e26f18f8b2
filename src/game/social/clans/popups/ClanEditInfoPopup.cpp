/*
 * Fills a form with the clan, sends what the player changed and closes once that is done.
 */
#include "ClanEditInfoPopup.h"

#include "ClanTexts.h"
#include "game/social/clans/ClanFlow.h"

void ClanEditInfoPopup::Setup(const ClanDataModel& clan) {
    clanForm->Show(ClanPostModel::Of(clan));
    // Taken from the form and not from clan, so that what the form itself alters doesn't count as
    // a change.
    before = clanForm->Shown();
}

void ClanEditInfoPopup::InitWithSpoofData() { Setup(SampleClan()); }

void ClanEditInfoPopup::OnSaveButtonPressed() {
    const std::optional<ClanPostModel> clan = clanForm->Take();
    // Without a before, after an unclear outcome, whatever the form yields is sent, even if
    // unchanged.
    if (!IsClosing() && clan && *clan != before) (void)Save(*clan);
}

Task<> ClanEditInfoPopup::Save(ClanPostModel changed) {
    const Ref<ClanEditInfoPopup> self = this;
    const ClanOutcome outcome = co_await SocialServices::Current().clanFlow->TryUpdateCurrentClanInfo(changed);
    // The popup may be gone after the wait; self tells.
    if (!self) co_return;
    if (outcome == ClanOutcome::Done)
        OnCloseButtonPressed();
    else if (outcome != ClanOutcome::NotSent)
        before.reset();  // the server may have the change all the same
}

void ClanEditInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("clanForm", clanForm).Required();
    fields.Operation("OnSaveButtonPressed", &ClanEditInfoPopup::OnSaveButtonPressed).Required();
}
