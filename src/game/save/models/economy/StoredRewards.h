#pragma once
#include "game/save/models/StoredForms.h"

// In a save, a payout has more members than in the settings: a picture that is always null, and copies of its values
// under capitalised names.  They are only written.
void AddStoredPayoutMembers(Json& reward);

// The form of a list of rewards, or of a record that holds one in its member "rewards".
template<class T> constexpr StoredForm<T> withStoredRewards = {
    {.kind = FieldType::Any,
     .fromJson = [](const void* json,
                    void* value) { FromJson(*static_cast<const Json*>(json), *static_cast<T*>(value), saveJsonStyle); },
     .toJson =
         [](const void* value, void* result) {
             Json& json = *static_cast<Json*>(result) = ToJson(*static_cast<const T*>(value), saveJsonStyle);
             for (Json& reward : json.is_array() ? json : json["rewards"]) AddStoredPayoutMembers(reward);
         }}};
