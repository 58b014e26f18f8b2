/*
 * Serves testers in two ways. Commands are posted to the game server, whose answer is the
 * calendar's rows, and after a change the game's content is fetched again until it is up to date.
 * Samples need no server: each folder of the calendar is read into an entry in the present
 * language and handed to the event service, and again when the language changes.
 */
#include "EventCalendar.h"

#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/gamemanager/GmBaseUrl.h"

static constexpr int attempts = 5;  // on a busy machine a part of the catalogue may come too late

EventCalendar::EventCalendar(Surroundings given) : surroundings(std::move(given)) {
    ServiceManager::Get<LocalisationManager>()->LocaleChanged.Add(this, &EventCalendar::TranslateSamples);
}

// ---- Commands to the server ----

void EventCalendar::Row::Describe(Fields& fields) {
    fields("event", event);
    fields("startAt", startAt);
    fields("endAt", endAt);
}

Task<std::vector<EventCalendar::Row>> EventCalendar::StartNow(std::string event, int minutes) {
    return Command({{"start", event}, {"minutes", minutes}});
}
Task<std::vector<EventCalendar::Row>> EventCalendar::EndNow(std::string event) { return Command({{"end", event}}); }
Task<std::vector<EventCalendar::Row>> EventCalendar::Rows() { return Command(Json::object()); }

// The command is taken by value because it is read again after the first co_await, when a caller's
// temporary would be gone.
Task<std::vector<EventCalendar::Row>> EventCalendar::Command(Json command) {
    std::vector<Row> rows;
    // Without a key nothing is sent, and the caller gets an empty calendar, not an exception.
    if (surroundings.testerKey.empty()) co_return rows;
    HttpRequest request{.Headers = {{"Authorization", "Bearer " + surroundings.testerKey}},
                        .Body = PrintJson(command),
                        .Method = "POST",
                        .Url = fmt::format("https://api.{}/tester/events", GmBaseUrl::Domain()),
                        .TimeoutSeconds = 10};
    HttpResponse answer = co_await surroundings.requestProvider->SendRequest(request);
    if (!answer.Success()) throw std::runtime_error("the server's calendar: " + answer.ErrorResultString + answer.Body);
    FromJson(ParseJson(answer.Body).at("events"), rows);
    // Rows() sends an empty object, which changes nothing, so no fetch follows.
    bool isUpToDate = command.empty();
    // Events are refreshed after each fetch, even one that reports the content as not up to date.
    // After five such attempts the rows are returned all the same.
    for (int attempt = 0; !isUpToDate && attempt < attempts; ++attempt) {
        isUpToDate = co_await surroundings.content->FetchNow();
        surroundings.service->RefreshEventsFromContentEngine();
    }
    co_return rows;
}

// ---- Samples ----

static EventFile FileIn(const std::filesystem::path& folder) {
    EventFile file;
    FromJson(ParseJson(UnencryptedFileSystem(folder).LoadFile("event.json").value_or("")), file);
    return file;
}

std::vector<EventFile::Run> EventCalendar::RunsOf(const std::string& event) const {
    return FileIn(surroundings.events / event).runs;
}

// Though const, this also enters the pictures in the service's localFiles, and so does AllEntries
// through it.
EventModel EventCalendar::Read(const std::filesystem::path& folder, const std::string& language) const {
    const EventFile file = FileIn(folder);
    const std::string name = folder.filename(), pictures = surroundings.pictures / name;
    EventContentResponse content;
    FromJson(file.ContentFor(name, {}, language, EventFile::DownloadsIn(pictures, "sample:" + pictures + "/")),
             content);
    // The local path is what follows the first colon: "sample:/pictures/picnic/a.png" is mapped to
    // "/pictures/picnic/a.png".
    for (const AssetsModel& picture : content.assets)
        surroundings.service->localFiles[picture.href] = picture.href.substr(picture.href.find(':') + 1);
    EventModel entry;
    entry.ContentId = name;
    entry.ContentType = file.MediaType();
    // The times are set around the service's present, from an hour ago to 50 hours ahead, whatever
    // runs the event's file lists, so that the sample counts as running.
    entry.StartAt = (surroundings.service->Now() - 1h).ToText();
    entry.EndAt = (surroundings.service->Now() + 50h).ToText();
    entry.Content = std::move(content.content);
    entry.Assets = std::move(content.assets);
    entry.LocaleText = std::move(content.localeText);
    entry.CustomPayload = std::move(content.customPayload);
    return entry;
}

std::vector<EventModel> EventCalendar::AllEntries(const std::string& language) const {
    std::vector<EventModel> entries;
    // With an error code, a calendar folder that cannot be opened gives no entries instead of an
    // exception.
    std::error_code error;
    for (const auto& folder : std::filesystem::directory_iterator(surroundings.events, error))
        if (folder.is_directory()) entries.push_back(Read(folder.path(), language));
    // A directory is listed in no particular order; sorting by id makes the result repeatable.
    std::ranges::sort(entries, {}, &EventModel::ContentId);
    return entries;
}

static std::string PresentLanguage() {
    return ServiceManager::Get<LocalisationManager>()->CurrentLanguage().ServerCode();
}

void EventCalendar::TakeUpSamples() const {
    for (const EventModel& entry : AllEntries(PresentLanguage()))
        Guard("a sample event", [&] { surroundings.service->TakeUp(entry); });
}

// Only events that the service already knows are taken up again, so a change of language begins no
// further samples.
void EventCalendar::TranslateSamples() const {
    for (const EventModel& entry : AllEntries(PresentLanguage()))
        if (surroundings.service->GetEventById(entry.ContentId))
            Guard("a sample event", [&] { surroundings.service->TakeUp(entry); });
}
