/*
 * Looks up the link under the lifted finger and sends it either to customer support, by its
 * prefix, or to the engine as an address.
 */
#include "OpenHyperlinks.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"

void OpenHyperlinks::TouchEnded(Vec2 point) {
    if (auto label = Object().Get<Label>())
        if (std::string link = label->LinkAt(point); !link.empty()) Open(link);
}

void OpenHyperlinks::Open(const std::string& link) {
    static const std::pair<const char*, void (*)(ICustomerSupport&, const std::string&)> pages[] = {
        {"helpshift-single://", [](ICustomerSupport& support, const std::string& id) { support.ShowSingleFAQ(id); }},
        {"helpshift-section://", [](ICustomerSupport& support, const std::string& id) { support.ShowFAQSection(id); }},
        {"helpshift-faq://", [](ICustomerSupport& support, const std::string&) { support.ShowFAQs(); }},
        {"helpshift-contact://", [](ICustomerSupport& support, const std::string&) { support.ShowConversation(); }}};
    for (auto& [prefix, show] : pages)
        if (ToLower(link).starts_with(prefix)) {
            if (auto support = Project().CustomerSupport) show(*support, link.substr(std::strlen(prefix)));
            // Returns even without customer support, so that a help link is never opened as an
            // address.
            return;
        }
    Engine::Current().OpenAddress(link);
}
