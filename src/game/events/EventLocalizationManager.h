#pragma once
#include "game/framework/text/LocalisationUtils.h"
#include "packages/EventService/EventService.h"

// Lends the texts of active events to keys that the game's own tables do not know, and has labels look theirs up again
// when an event brings new ones.
class EventLocalizationManager : public ITextSource {
public:
    explicit EventLocalizationManager(EventService& service);
    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) override;

private:
    const EventService& service;
};
