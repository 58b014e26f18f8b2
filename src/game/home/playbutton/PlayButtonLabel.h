#pragma once
#include "PlayButtonHardLevel.h"
#include "PlayCaptions.h"
#include "engine/Widgets.h"

// The ribbon on the play button, which says what a press will start.  After a win it still shows the level that was
// won, until a step of the boot flow lets it roll on.
class PlayButtonLabel : public Component {
public:
    // Each calls `onComplete` once: when the text has changed, or at once if there is nothing to change.
    using Callback = std::function<void()>;
    void ChangeToLevelIndex(Callback onComplete);
    void ChangeToMiniGame(Callback onComplete);
    void ChangeFromMiniGameToLevelIndex(Callback onComplete = nullptr);

    void Change();  // shows the present text now; the pill's clip calls it half-way
    void OnThemeChanged();

    void Started() override;
    void Enabled() override;
    void Describe(Fields& fields) override;

private:
    using Caption = PlayCaptions::Caption;

    PlayCaptions Captions() const;
    void ShowText(Caption caption);
    void ShowDifficulty(LevelSelectionUI difficulty);
    void ShowStopwatch(const char* clip);
    void PlayButtonAnimations();
    bool WaitsForLeagueTheme();
    void Complete();

    std::string localisationKey = "Heading[LevelNumber]", unlockKey = "Prompt[Generic_Play]";
    std::string pillAnimation = "Change";
    Ref<Label> label;
    Ref<Animator> animator, pillAnimator, panelAnimator;
    Ref<PlayButtonHardLevel> playButtonHardLevel;

    Caption shown;
    bool hasStopwatch = false;
    bool shouldTriggerChangeAnimation = false;  // a change waits for its clip
    Callback onChangeComplete;
};
