#pragma once
#include "base/Base.h"

class ITutorials : public Tracked {
public:
    virtual bool IsPlaying() const = 0;
    virtual void EnableTutorials() = 0;
    virtual bool IsInGroupA() const { return true; }  // of the two into which players are put
    virtual void TryPlayTutorial(const std::string& /*name*/) {}
};
