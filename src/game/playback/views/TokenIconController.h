#pragma once
// Shows on a token which special its group would make.
#include "game/playback/grid/GridEntityView.h"

struct DefaultIconData {
    Name matchCategory;
    std::string defaultIconSprite;
    void Describe(Fields& fields) {
        fields("matchCategory", matchCategory);
        fields("defaultIconSprite", defaultIconSprite);
    }
};

struct SpecialTokenIconData {
    Name specialTokenTemplateID;
    Name matchCategory;  // none: of every colour
    std::string iconSprite;
    void Describe(Fields& fields) {
        fields("specialTokenTemplateID", specialTokenTemplateID);
        fields("matchCategory", matchCategory);
        fields("iconSprite", iconSprite);
    }
};

class TokenIconController : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<TokenIconController> {
        std::string iconSpriteRenderer = "icon";  // a part of the view
        ClipRef changeClip;
        std::vector<DefaultIconData> defaultIconSprites;  // without a special; a single one is for all colours
        std::vector<SpecialTokenIconData> specialIconSprites;
        void Describe(Fields& fields) override;
    };
    TokenIconController(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;

    // Commands are counted: one that comes after a later one changes nothing.
    void TryUpdateIconWithSpecialTokenID(Name specialToken, std::uint64_t counter, Name matchCategory);
    void ContinueCountOf(const TokenIconController& replaced) {  // the entity's view before this one
        m_lastExecutedCommandCounter = replaced.m_lastExecutedCommandCounter;
    }
    void ForceUpdateIconWithSpecialTokenID(Name specialToken, Name matchCategory);
    void ForceUpdateIconToDefault(Name matchCategory);
    void ForceRefreshCurrentIcon(Name matchCategory) {
        ForceUpdateIconWithSpecialTokenID(m_currentSpecialTokenID, matchCategory);
    }
    std::string GetDefaultSprite(Name matchCategory) const;  // "": there is none

private:
    void Show(Name specialToken, const std::string& icon);

    const Settings& settings;
    Name m_currentSpecialTokenID;
    std::uint64_t m_lastExecutedCommandCounter = 0;
};
