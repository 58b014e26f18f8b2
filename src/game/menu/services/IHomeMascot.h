#pragma once
#include "IHomeListener.h"

// The mascot on the home page, with his dialogues.
class IHomeMascot : public Tracked, public IHomeListener {
public:
    virtual bool IsShowingDialogue() const = 0;
    // In time: the seconds for the letters of a page, 0 for the line's own pace.  False: no line shows.
    virtual bool ShowDialogue(const std::string& id, bool withAnimations, float inTime) = 0;
    virtual bool IsFocusedDialogue(const std::string& /*id*/) const { return false; }  // the kitchen zooms in on him
    virtual bool IsNormalDialogue(const std::string& /*id*/) const { return true; }    // home stays as it is
    virtual void SpeechFadeOut() {}
    virtual void ZoomIn() {}
    virtual void ZoomOut() {}

    // Plays the first at once, and the others after it, each once.
    virtual void PlayAnimations(const std::vector<std::string>& /*names*/) {}

    // Each frame.
    virtual void SetPaused(bool /*isPaused*/) {}  // his idle antics, and dialogues that start by themselves
    virtual void ResetTimeLoiteringOnHomeScreen() {}
    virtual void IncreaseTimeLoiteringOnHomeScreen() {}
};
