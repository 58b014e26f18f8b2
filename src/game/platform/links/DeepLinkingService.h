#pragma once
#include "IDeeplinkHandler.h"
#include "packages/services/ServiceManager.h"

class GlobalRemoteSettingsProvider;
class TransitionService;
struct HomeServices;
struct SceneSettings;

// Keeps the one current link, a later one in place of it, until the player can be shown where it leads: at home, when
// nothing else is in the way.  The settings say which handler belongs to which id.
class DeepLinkingService : public IService {
public:
    struct Surroundings {
        GlobalRemoteSettingsProvider& settings;
        TransitionService& transitions;
        SceneSettings& scenes;
        HomeServices& home;
        std::function<bool()> isTutorialPlaying;
        std::function<bool()> isHomeReady;  // its steps have ended, and its pages take touches, or only a popup does
        // Leaves the side map, unless the link leads there; true when the link can be followed.
        std::function<bool(const DeepLinkData&)> makeWayFor;
    };
    explicit DeepLinkingService(Surroundings surroundings);

    void SetHandler(const std::string& name, IDeeplinkHandler& handler) { handlers[name] = &handler; }
    void OnDeepLinkActivated(const std::string& link);
    void HandleUpdate(float) override;

    const std::optional<DeepLinkData>& GetCurrentDeepLink() const { return current; }
    bool IsCurrentDeepLinkUnprocessed() const { return current && !isProcessed; }
    void MarkDeepLinkProcessed() { isProcessed = true; }

private:
    void UpdateSettings();
    bool IsInLevel() const;
    bool CanProcessCurrentLink() const;
    Ref<IDeeplinkHandler> FindHandler() const;
    void HandleInLevel(IDeeplinkHandler& handler);
    void HandleAtHome(IDeeplinkHandler& handler);
    bool ClosePopupAtHome();
    bool MakeRoomAtHome();

    const Surroundings surroundings;
    std::map<std::string, Ref<IDeeplinkHandler>> handlers;  // by the names that the settings use
    std::map<std::string, std::string> namesById;           // in lower case
    std::optional<DeepLinkData> current;
    bool isProcessed = false, waitsForHome = false;
};
