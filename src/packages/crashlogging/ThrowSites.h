#pragma once
#include "StackTrace.h"

// While it lives, every exception remembers the stack from which it was thrown.  Where it is caught and logged, that
// stack is already unwound.
class ThrowSites {
public:
    ThrowSites();
    ~ThrowSites();
    ThrowSites(const ThrowSites&) = delete;

    StackTrace Of(std::exception_ptr error) const;  // empty when it is no std::exception, or was never thrown
};
