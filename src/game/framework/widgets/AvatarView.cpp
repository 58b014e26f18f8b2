/*
 * Shows a portrait with an optional level badge, which Show and Created both refresh through
 * ShowLevel.
 */
#include "AvatarView.h"

void AvatarView::Show(const std::string& picture, int newLevel) {
    face->picture = picture;
    // Otherwise the portrait of the player shown before would stay set.
    face->sprite = nullptr;
    level = newLevel;
    ShowLevel();
}

void AvatarView::ShowLevel() {
    badge->SetActive(level > 0);
    levelText->text = std::to_string(level);
}

void AvatarView::Describe(Fields& fields) {
    fields("level", level);
    fields("avatarFace", face).Required();
    fields("avatarCrown", crown).Required();
    fields("avatarBadge", badge).Required();
    fields("avatarLevel", levelText).Required();
}
