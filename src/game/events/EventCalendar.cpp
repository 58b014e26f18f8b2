/*
 * Sends a tester's commands to the server's calendar of events, and builds sample events from
 * folders on disk. The three commands share Command, which posts JSON, reads back the rows and,
 * after a change, fetches content and has the event service refresh. The samples run the other
 * way: Read turns a folder into an EventModel, AllEntries gathers and sorts them, and SampleOf
 * hands them to the service when it has no event of the wanted type. Both halves work on the
 * service held in `surroundings`.
 */
#include "EventCalendar.h"

#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/gamemanager/GmBaseUrl.h"

// ---- Commands to the server ----

void EventCalendar::Row::Describe(Fields& fields) {
    // These names are the members of a row in the server's answer, so they must stay as the server
    // writes them.
    fields("event", event);
    fields("startAt", startAt);
    fields("endAt", endAt);
}

Task<std::vector<EventCalendar::Row>> EventCalendar::StartNow(std::string event, int minutes) {
    return Command({{"start", event}, {"minutes", minutes}});
}
// The command is not empty, so the game's own events are refreshed before the rows come back.
Task<std::vector<EventCalendar::Row>> EventCalendar::EndNow(std::string event) { return Command({{"end", event}}); }
// An empty object asks for the rows without changing anything, and Command then skips the fetch
// and the refresh.
Task<std::vector<EventCalendar::Row>> EventCalendar::Rows() { return Command(Json::object()); }

// The command is taken by value, because it is read again after the coroutine has been suspended.
Task<std::vector<EventCalendar::Row>> EventCalendar::Command(Json command) {
    std::vector<Row> rows;
    // Without a tester's key nothing is sent, and the caller gets the same empty list as for an
    // empty calendar.
    if (surroundings.testerKey.empty()) co_return rows;
    HttpRequest request{.Headers = {{"Authorization", "Bearer " + surroundings.testerKey}},
                        .Body = PrintJson(command),
                        .Method = "POST",
                        .Url = fmt::format("https://api.{}/tester/events", GmBaseUrl::Domain()),
                        .TimeoutSeconds = 10};
    HttpResponse answer = co_await surroundings.requestProvider->SendRequest(request);
    // A failure reaches whoever awaits the task, and the refresh below is not run. The body is
    // added since the server may explain itself there.
    if (!answer.Success()) throw std::runtime_error("the server's calendar: " + answer.ErrorResultString + answer.Body);
    FromJson(ParseJson(answer.Body).at("events"), rows);
    // The fetch must be finished before the refresh, which takes its events from what the content
    // engine then holds.
    if (!command.empty()) {
        co_await surroundings.content->FetchNow();
        surroundings.service->RefreshEventsFromContentEngine();
    }
    co_return rows;
}

// ---- Samples ----

EventModel EventCalendar::Read(const std::filesystem::path& folder, const std::string& language) const {
    // The shape of event.json. Its texts are grouped by language and then by id, as in
    // texts["en"]["title"].
    struct {
        std::string type;
        Json view, customPayload;
        std::map<std::string, std::vector<Json>> components;
        std::map<std::string, std::map<std::string, std::string>> texts;
        void Describe(Fields& fields) {
            fields("type", type);
            fields("view", view);
            fields("customPayload", customPayload);
            fields("components", components);
            fields("texts", texts);
        }
    } file;
    FromJson(ParseJson(UnencryptedFileSystem(folder).LoadFile("event.json").value_or("")), file);
    EventModel entry;
    // The folder's name is the event's id, so the path must not end in a slash: its filename would
    // be empty.
    entry.ContentId = folder.filename();
    entry.ContentType = file.type;
    // The times are counted from the moment of reading. Read at 12:00, a sample began at 11:00 and
    // ends at 14:00 two days later.
    entry.StartAt = (surroundings.service->Now() - 1h).ToText();
    entry.EndAt = (surroundings.service->Now() + 50h).ToText();
    entry.CustomPayload = file.customPayload;
    entry.Content = {.componentViews = {file.view}, .components = file.components};
    // A language that the file lacks gives an empty map here, and so an event without texts.
    for (auto& [id, text] : file.texts[language]) entry.LocaleText.push_back({.text = text, .rel = id});
    std::error_code error;  // there may be none
    for (const auto& picture : std::filesystem::directory_iterator(surroundings.pictures / folder.filename(), error)) {
        // The text id is what stands before the last dash: "banner-1a2b.png" becomes "banner". A
        // name without a dash is kept whole, with its extension.
        const std::string name = picture.path().filename(), address = "sample:" + picture.path().string();
        entry.Assets.push_back({.href = address, .type = "png", .rel = name.substr(0, name.rfind('-'))});
        // Reading a sample also writes to the service, which learns here which file each made-up
        // address stands for.
        surroundings.service->localFiles[address] = picture.path();
    }
    return entry;
}

std::vector<EventModel> EventCalendar::AllEntries(const std::string& language) const {
    std::vector<EventModel> entries;
    std::error_code error;
    for (const auto& folder : std::filesystem::directory_iterator(surroundings.events, error))
        if (folder.is_directory()) entries.push_back(Read(folder.path(), language));
    // A directory is listed in no particular order, so sorting by id keeps the list the same from
    // run to run.
    std::ranges::sort(entries, {}, &EventModel::ContentId);
    return entries;
}

// Looks for an event of the type, and only if there is none takes up the samples, of all types and
// in English, and looks again. The result is empty if no sample has the type either.
Ref<SharedEvent> EventCalendar::SampleOf(GMCEventType type) {
    auto find = [&]() -> Ref<SharedEvent> {
        for (const auto& event : surroundings.service->GetAllEvents())
            if (auto shared = event.As<SharedEvent>(); shared && shared->EventType() == type) return shared;
        return {};
    };
    if (auto running = find()) return running;
    for (const EventModel& entry : AllEntries("en")) surroundings.service->TakeUp(entry);
    return find();
}
