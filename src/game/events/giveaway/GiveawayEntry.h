/*
 * Holds what the entry form collects, three texts and two ticks, and sets the order in which the
 * texts are checked.
 */
#pragma once
#include "base/Base.h"

ENUM(InputFieldType, Name, Email, EmailConfirmation);

// What a player enters to take part in a prize draw.
struct GiveawayEntry {
    static constexpr InputFieldType fields[] = {InputFieldType::Name, InputFieldType::Email,
                                                InputFieldType::EmailConfirmation};
    std::array<std::string, 3> texts;  // of those fields
    bool acceptsTerms = false, marketingConsent = false;

    // Relies on the enum's values running 0, 1, 2, so that EmailConfirmation finds texts[2].
    std::string& Text(InputFieldType field) { return texts[std::size_t(field)]; }
    const std::string& Text(InputFieldType field) const { return texts[std::size_t(field)]; }
    bool IsValid(InputFieldType field) const;
    std::optional<InputFieldType> FirstInvalidField() const;

    static std::size_t MostBytes(InputFieldType field) { return field == InputFieldType::Name ? 100 : 254; }
};
