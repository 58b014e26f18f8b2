/*
 * Fills one tab's widgets with what its callers pass in, and raises ButtonDelegate when its
 * operation is called. The setters write to the fields listed in Describe, while Activate needs
 * the animator that Created fetches.
 */
#include "TabBarIconView.h"

#include "game/framework/widgets/ObjectIdentifier.h"

void TabBarIconView::Created() {
    animator = Object().Get<Animator>();
    animator->keepsState = true;
}

void TabBarIconView::Show(const std::string& picture, const std::string& captionKey) {
    for (auto& sprite : sprites) sprite->picture = picture;
    for (auto& caption : captions) caption->text = captionKey;
}

void TabBarIconView::SetKeys(const std::string& ofButton, const std::string& ofPicture) {
    button->Add<ObjectIdentifier>().Key = ofButton;
    MaskObjectIdentifierParent->Add<ObjectIdentifier>().Key = ofPicture;
}

void TabBarIconView::ShowBadge(const std::string& text) {
    ValueObj->SetActive(!text.empty());
    // Written even when the badge is hidden, so no old text is left in the label.
    ValueText->text = text;
}

void TabBarIconView::Describe(Fields& fields) {
    fields("sprites", sprites).Required();
    fields("captions", captions).Required();
    fields("button", button).Required();
    fields("MaskObjectIdentifierParent", MaskObjectIdentifierParent).Required();
    fields("ValueObj", ValueObj).Required();
    fields("ValueText", ValueText).Required();
    // Scrolls nothing by itself: it only raises ButtonDelegate for its listeners.
    fields.Operation("ScrollToTab", &TabBarIconView::ScrollToTab).Required();
}
