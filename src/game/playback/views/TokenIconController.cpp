#include "TokenIconController.h"

void TokenIconController::Settings::Describe(Fields& fields) {
    fields("iconSpriteRenderer", iconSpriteRenderer);
    fields("changeClip", changeClip);
    fields("defaultIconSprites", defaultIconSprites);
    fields("specialIconSprites", specialIconSprites);
}

void TokenIconController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    if (auto* group = model.SpecialTokenIconGroups.GroupOf(entity))
        ForceUpdateIconWithSpecialTokenID(group->specialTokenName, model.GetProperty(Property::MatchCategory, entity));
}

void TokenIconController::TryUpdateIconWithSpecialTokenID(Name specialToken, std::uint64_t counter,
                                                          Name matchCategory) {
    if (counter <= m_lastExecutedCommandCounter) return;
    m_lastExecutedCommandCounter = counter;
    ForceUpdateIconWithSpecialTokenID(specialToken, matchCategory);
}

void TokenIconController::ForceUpdateIconWithSpecialTokenID(Name specialToken, Name matchCategory) {
    const std::string& icon = IconOf(specialToken, matchCategory);
    if (icon == view.PictureOf(settings.iconSpriteRenderer)) return;
    view.SetPicture(settings.iconSpriteRenderer, icon);
    view.PlayAnimationClip(settings.changeClip);
}

const std::string& TokenIconController::IconOf(Name specialToken, Name matchCategory) {
    m_currentSpecialTokenID = {};
    for (auto& icon : settings.specialIconSprites)
        if (icon.specialTokenTemplateID == specialToken
            && (icon.matchCategory.empty() || icon.matchCategory == matchCategory)) {
            m_currentSpecialTokenID = specialToken;
            return icon.iconSprite;
        }
    static const std::string none;
    auto& defaults = settings.defaultIconSprites;
    if (defaults.size() == 1) return defaults[0].defaultIconSprite;
    auto found = std::ranges::find(defaults, matchCategory, &DefaultIconData::matchCategory);
    return found == defaults.end() ? none : found->defaultIconSprite;
}
