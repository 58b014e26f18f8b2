#pragma once
#include "engine/Touches.h"

class Label;

// The pages of the customer support.
class ICustomerSupport : public Tracked {
public:
    virtual void ShowSingleFAQ(const std::string& questionId) = 0;
    virtual void ShowFAQSection(const std::string& sectionId) = 0;
    virtual void ShowFAQs() = 0;
    virtual void ShowConversation() = 0;
};

// Opens the links of the label on the same object: pages of the support, and addresses in the browser.
class OpenHyperlinks : public TouchTarget {
public:
    void TouchEnded(Vec2 point) override;

private:
    static void Open(const std::string& link);
};
