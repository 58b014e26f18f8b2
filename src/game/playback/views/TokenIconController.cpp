/*
 * Picks the icon of a token from two lists in the settings: first by special and colour, then, if
 * none fits, the default by colour. All ways of updating end in Show, which remembers the special
 * and changes the picture only if it differs. Numbered commands pass through a counter first;
 * set-up and the forced updates go round it and leave it as it is.
 */
#include "TokenIconController.h"

void TokenIconController::Settings::Describe(Fields& fields) {
    fields("iconSpriteRenderer", iconSpriteRenderer);
    fields("changeClip", changeClip);
    fields("defaultIconSprites", defaultIconSprites);
    fields("specialIconSprites", specialIconSprites);
}

void TokenIconController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    auto* group = model.SpecialTokenIconGroups.GroupOf(entity);
    ForceUpdateIconWithSpecialTokenID(group ? group->specialTokenName : Name(),
                                      model.GetProperty(Property::MatchCategory, entity));
}

void TokenIconController::TryUpdateIconWithSpecialTokenID(Name specialToken, std::uint64_t counter,
                                                          Name matchCategory) {
    // The count starts at 0, so a command numbered 0 does nothing; after 7, both 5 and a second 7
    // are dropped.
    if (counter <= m_lastExecutedCommandCounter) return;
    m_lastExecutedCommandCounter = counter;
    ForceUpdateIconWithSpecialTokenID(specialToken, matchCategory);
}

void TokenIconController::ForceUpdateIconWithSpecialTokenID(Name specialToken, Name matchCategory) {
    // The first fit wins, so an entry without a colour hides those for the same special that come
    // after it.
    for (auto& icon : settings.specialIconSprites)
        if (icon.specialTokenTemplateID == specialToken
            && (icon.matchCategory.empty() || icon.matchCategory == matchCategory))
            return Show(specialToken, icon.iconSprite);
    // This clears the remembered special too: a later refresh in another colour then shows a
    // default, not that special.
    ForceUpdateIconToDefault(matchCategory);
}

void TokenIconController::ForceUpdateIconToDefault(Name matchCategory) { Show({}, GetDefaultSprite(matchCategory)); }

std::string TokenIconController::GetDefaultSprite(Name matchCategory) const {
    auto& defaults = settings.defaultIconSprites;
    // A single default is taken without a look at its own matchCategory.
    if (defaults.size() == 1) return defaults[0].defaultIconSprite;
    auto found = std::ranges::find(defaults, matchCategory, &DefaultIconData::matchCategory);
    return found == defaults.end() ? "" : found->defaultIconSprite;
}

void TokenIconController::Show(Name specialToken, const std::string& icon) {
    // Stored before the early return, since two specials may share a picture and
    // ForceRefreshCurrentIcon needs the right one.
    m_currentSpecialTokenID = specialToken;
    if (icon == view.PictureOf(settings.iconSpriteRenderer)) return;
    view.SetPicture(settings.iconSpriteRenderer, icon);
    view.PlayAnimationClip(settings.changeClip);
}
