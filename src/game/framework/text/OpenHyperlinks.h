#pragma once
#include "engine/Touches.h"

class Label;

// The help pages of customer support.
class ICustomerSupport : public Tracked {
public:
    virtual void ShowSingleFAQ(const std::string& questionId) = 0;
    virtual void ShowFAQSection(const std::string& sectionId) = 0;
    virtual void ShowFAQs() = 0;
    virtual void ShowConversation() = 0;
};

// Opens the links in the label on the same object: help pages, and web addresses in the browser.
class OpenHyperlinks : public TouchTarget {
public:
    void TouchEnded(Vec2 point) override;

private:
    static void Open(const std::string& link);
};
