#pragma once
#include "QueuedAnimations.h"

// Zorbel on the popup after a won level: he begins with one of his cheers.
class LevelCompletePopupZorbelAnimationController : public QueuedAnimations {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    std::vector<std::string> randomAnimations;
};
