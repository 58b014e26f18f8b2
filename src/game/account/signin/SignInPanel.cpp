/*
 * Shows the panel while the current flow offers social login and nothing is linked, and looks
 * again when an attempt begun here has ended, if the panel still exists then.
 */
#include "SignInPanel.h"

#include "SocialFlow.h"

void SignInPanel::SetUpButtons() {
    const Ref<SocialFlow> flow = SocialFlow::Current();
    panel->SetActive(flow && flow->CanShowSocialLogin() && !flow->IsFacebookLinked());
}

void SignInPanel::OnConnectPressed() {
    SocialFlow::Current()->SignIn(analyticsContext, [self = Ref(this)] {
        if (self) self->SetUpButtons();
    });
}

void SignInPanel::Describe(Fields& fields) {
    fields("panel", panel).Required();
    fields("analyticsContext", analyticsContext);
    fields.Operation("OnConnectPressed", &SignInPanel::OnConnectPressed).Required();
}
