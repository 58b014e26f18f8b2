#pragma once
#include "base/Base.h"

// What a server has written of an event, in whatever letter case.
namespace EventContent {
template<class T> void Read(const Json& content, T& record) { FromJson(content, record, {.anyCase = true}); }

inline const Json& MemberOf(const Json& content, std::string_view key) {  // null without one
    static const Json none;
    if (content.is_object())
        for (auto& [name, value] : content.items())
            if (EqualsIgnoringCase(name, key)) return value;
    return none;
}
}
