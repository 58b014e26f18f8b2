#pragma once
#include "packages/EventFiles/EventFile.h"
#include "packages/EventService/EventService.h"

#include <filesystem>

class ContentEngineService;
class IHttpRequestProvider;

// The calendar of events that the local game server has, for testers: they start and end events, and screens are shown
// with samples of them.
class EventCalendar : public IService {
public:
    struct Surroundings {
        Ref<EventService> service;
        Ref<ContentEngineService> content;
        Ref<IHttpRequestProvider> requestProvider;
        std::string testerKey;           // of that server; empty: there is none
        std::filesystem::path events;    // the calendar's folder
        std::filesystem::path pictures;  // those that the build has made for it
    };
    explicit EventCalendar(Surroundings surroundings);

    struct Row {
        std::string event;
        DateTime startAt, endAt;
        void Describe(Fields& fields);
    };
    // Each gives the calendar as it then is, and has the game fetch it at once.
    Task<std::vector<Row>> StartNow(std::string event, int minutes);
    Task<std::vector<Row>> EndNow(std::string event);
    Task<std::vector<Row>> Rows();

    std::vector<EventModel> AllEntries(const std::string& language) const;  // as the server would send them now
    std::vector<EventFile::Run> RunsOf(const std::string& event) const;
    void TakeUpSamples() const;  // begins them all, without the server

private:
    Task<std::vector<Row>> Command(Json command);
    EventModel Read(const std::filesystem::path& folder, const std::string& language) const;
    void TranslateSamples() const;  // those that have begun
    const Surroundings surroundings;
};
