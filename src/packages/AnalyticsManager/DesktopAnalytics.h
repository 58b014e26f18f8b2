#pragma once
#include "AmplitudeAdapter.h"
#include "AppsFlyerAdapter.h"
#include "GoogleAnalyticsAdapter.h"
#include "LinesFile.h"

// Stands in for the analytics services where there are none: nothing leaves the machine.  Each event becomes one line
// of a file, which also says which of the services would have got it.
class DesktopAnalytics : public Tracked,
                         public IAmplitudePlatformProvider,
                         public IFirebaseAnalytics,
                         public IAppsFlyerPlatformProvider {
public:
    struct Surroundings {
        std::function<std::string()> deviceId;
        std::map<std::string, std::string> facts;  // of the device, by the names of what may be tracked: "Country"
    };
    explicit DesktopAnalytics(Surroundings surroundings) : surroundings(std::move(surroundings)) {}

    void Start(const std::filesystem::path& path, std::uintmax_t mostBytes) { file.emplace(path, mostBytes); }
    void OnEventSent(const AnalyticsEvent& event);  // after all services
    void Finish() {                                 // waits until all events are in the file
        if (file) file->Finish();
    }

    // ---- The service with the whole story ----
    std::string Id() const override { return surroundings.deviceId(); }
    void SetUserId(const std::string& playerId) override { userId = playerId; }
    void SendEvent(const AnalyticsEvent&) override { receivers.push_back("Amplitude"); }
    void SetUserProperties(const Json& properties) override { userProperties = properties; }
    void SetTrackingOptions(const std::map<std::string, bool>& disabled) override;

    // ---- The one for milestones ----
    void LogEvent(const std::string&, const Json&) override { receivers.push_back("GoogleAnalytics"); }

    // ---- The one for attribution ----
    void SendEvent(const std::string&, const Texts&, const std::optional<IAPDetails>&) override {
        receivers.push_back("AppsFlyer");
    }
    void TrackAdRevenue(const AdRevenue& revenue) override;

private:
    Json NewLine(const std::string& event) const;

    void Add(Json line) {
        if (file) file->Add(std::move(line));
    }

    const Surroundings surroundings;
    std::optional<LinesFile> file;
    std::string userId;
    Json device = Json::object();  // those of the facts that may be told
    Json userProperties = Json::object();
    std::vector<std::string> receivers;  // of the event that is being sent
};
