#include "ProfileWidgets.h"

#include "game/framework/Refs.h"
#include "game/home/HomeScreen.h"

void EditProfileButton::OnEditProfileButtonPressed() {
    if (MainMenu().HomeScreen) MainMenu().HomeScreen->OnEditProfilePressed();
}

void UnseenAvatarView::Started() {
    if (auto avatars = HomeServices::Current().avatars)
        avatars->OnUnseenAvatarsChanged.Add(this, &UnseenAvatarView::UpdateView);
    UpdateView();
}

void UnseenAvatarView::UpdateView() {
    Ref<IUnseenAvatars> avatars = HomeServices::Current().avatars;
    const int unseen = avatars ? avatars->GetNumberOfUnseenAvatars() : 0;
    viewRoot->SetActive(unseen > 0);
    unseenCountLabel->text = useExclamation ? "!" : std::to_string(unseen);
}

void UnseenAvatarView::Describe(Fields& fields) {
    fields("viewRoot", viewRoot).Required();
    fields("unseenCountLabel", unseenCountLabel).Required();
    fields("useExclamation", useExclamation);
}
