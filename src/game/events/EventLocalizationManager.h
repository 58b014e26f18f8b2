#pragma once
#include "game/framework/text/LocalisationUtils.h"
#include "packages/EventService/EventService.h"

// Lends the texts of active events to keys that the game's own tables do not know.
class EventLocalizationManager : public ITextSource {
public:
    explicit EventLocalizationManager(const EventService& service) : service(service) {}
    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) override;

private:
    const EventService& service;
};
