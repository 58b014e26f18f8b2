#pragma once
#include "DebugMenuPage.h"

class Label;

// Shows who takes the reports of crashes, and tries what the game does with an exception.
class CrashLoggingServicePage : public DebugMenuPage {
public:
    void ForceUnhandledException() { throw std::runtime_error("a tester asked for this exception"); }
    void Started() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> crashLoggingProviderName;
};
