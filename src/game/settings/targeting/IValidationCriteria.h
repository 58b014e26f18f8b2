#pragma once

// Rules that are ready to be asked.  Each answer is about the player as they are at that moment.
class IValidationCriteria {
public:
    virtual ~IValidationCriteria() = default;
    virtual bool IsMet() const = 0;
};
