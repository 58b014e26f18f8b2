/*
 * Declares a meter made of three images: a background that carries the highlight, a fill, and an
 * indicator. SetProgress takes effect at once, while highlights and fades take time and go on
 * after the call has returned.
 */
#pragma once
#include "engine/Widgets.h"

// A horizontal meter with an indicator that moves along it.  It can be highlighted, and its indicator faded.
class LinearProgressMeter : public Component {
public:
    using Callback = std::function<void()>;

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void SetPosition(Vec2 position);
    // Clamped to the range 0 to 1, so 1.5 shows a full meter.
    void SetProgress(float progress);

    void ShowBackground() { backgroundImage->Object().SetActive(true); }
    void HideBackground() { backgroundImage->Object().SetActive(false); }
    void Highlight(bool isInstant) { SetHighlighted(true, isInstant); }
    void Unhighlight(bool isInstant) { SetHighlighted(false, isInstant); }

    void ShowProgressIndicator() { progressIndicatorImage->Object().SetActive(true); }
    void HideProgressIndicator() { progressIndicatorImage->Object().SetActive(false); }
    void FadeInProgressIndicator(float duration, Callback onComplete = nullptr);
    // Shows the indicator first, even if it was hidden, and hides it again before onComplete runs.
    // The callback may be left out.
    void FadeOutProgressIndicator(float duration, Callback onComplete = nullptr);
    void Stop();  // all fades, and hides the indicator

    void Created() override;
    void Describe(Fields& fields) override;

private:
    void SetHighlighted(bool isHighlighted, bool isInstant);
    // Moves the value from one number to the other, ends exactly on the second, and then calls
    // onComplete if there is one.
    Routine Change(float* value, float from, float to, float duration, Callback onComplete = nullptr);

    Ref<Image> backgroundImage, fullImage, progressIndicatorImage;
};
