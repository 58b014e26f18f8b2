#include "LandingLoadingAnimation.h"

#include "engine/PagedText.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/LocalisationManager.h"

// Dots that are still to come keep their room, so that the words stand still.
Routine LandingLoadingAnimation::ShowDots() {
    constexpr int mostDots = 2;
    Ref<Label> label = Object().Get<Label>();
    Ref<PagedText> letters = Object().Get<PagedText>();
    label->text = "";
    for (int dots = 0;; dots = (dots + 1) % (mostDots + 1)) {
        co_await Seconds(0.4);
        if (!ServiceManager::Get<LocalisationManager>()) continue;
        label->text = LocalisationUtils::GetLocalisedTextFromKey("Info[Loading]") + std::string(mostDots, '.');
        letters->maxVisibleLetters = letters->Pages().back().endLetter - mostDots + dots;
    }
}
