/*
 * Connects the portrait's button to the home screen and keeps the badge of unseen avatars up to
 * date by redrawing it on each change.
 */
#include "ProfileWidgets.h"

#include "game/economy/rewards/RewardServices.h"
#include "game/home/HomeScreen.h"

void EditProfileButton::OnEditProfileButtonPressed() {
    if (HomeScreen::Current()) HomeScreen::Current()->OnEditProfilePressed();
}

void UnseenAvatarView::Started() {
    if (auto avatars = RewardServices::Current().avatars)
        avatars->OnUnseenAvatarsChanged.Add(this, &UnseenAvatarView::UpdateView);
    // The event tells only of later changes, so the first state is drawn here.
    UpdateView();
}

void UnseenAvatarView::UpdateView() {
    Ref<IRewardAvatars> avatars = RewardServices::Current().avatars;
    // Without the avatar service the count is 0 and the badge stays hidden.
    const int unseen = avatars ? avatars->GetNumberOfUnseenAvatars() : 0;
    viewRoot->SetActive(unseen > 0);
    unseenCountLabel->text = useExclamation ? "!" : std::to_string(unseen);
}

void UnseenAvatarView::Describe(Fields& fields) {
    fields("viewRoot", viewRoot).Required();
    fields("unseenCountLabel", unseenCountLabel).Required();
    fields("useExclamation", useExclamation);
}
