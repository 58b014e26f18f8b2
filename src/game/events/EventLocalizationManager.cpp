/*
 * Answers text lookups from the active events, and raises the version of the engine's words when
 * the service reports new texts. The first active event with a text for the key wins.
 */
#include "EventLocalizationManager.h"

#include "engine/Engine.h"
#include "packages/Localisation/LocalisationManager.h"

EventLocalizationManager::EventLocalizationManager(EventService& service) : service(service) {
    service.OnTextsUpdated.Add(this, [] { ++Engine::Current().words.version; });
}

std::optional<std::string> EventLocalizationManager::TryLookupString(const std::string& key,
                                                                     const TextParameters& parameters) {
    // A text of nothing but white space counts as missing, so the search goes on to the next
    // event.
    for (const auto& event : service.GetEventsInStateCategory(EventStateCategory::Active)) {
        const std::string text = event->GetLocalisedText(key);
        if (!Trimmed(text).empty())
            return ServiceManager::Get<LocalisationManager>()->TextLocalisationManager.FormatFromDictionary(
                {{key, text}}, key, parameters);
    }
    return std::nullopt;
}
