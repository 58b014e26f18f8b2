#include "TierView.h"

#include "game/framework/text/LocalisationUtils.h"

void TierView::Show(int number, State state, int needs) {
    for (auto [look, itsState] : {std::pair{locked, State::Locked}, {ready, State::Ready}, {claimed, State::Claimed}}) {
        look->SetActive(state == itsState);
        look->Find("tierNumber")->Get<Label>()->text = std::to_string(number);
    }
    needsText->text = LocalisationUtils::GetLocalisedDouble(needs);
    rail->SetActive(state != State::Locked);
    rewards->fadesAsOne = state == State::Claimed;
    rewards->alpha = state == State::Claimed ? 0.6f : 1;
}

void TierView::Describe(Fields& fields) {
    fields("claimButton", claimButton).Required();
    fields("tierLocked", locked).Required();
    fields("tierReady", ready).Required();
    fields("tierClaimed", claimed).Required();
    fields("tierRail", rail).Required();
    fields("tierRewards", rewards).Required();
    fields("tierNeeds", needsText).Required();
}
