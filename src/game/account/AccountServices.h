#pragma once
#include "AccountSettings.h"
#include "game/account/web/WebPages.h"
#include "packages/gamemanager/GameManagerService.h"

#include <filesystem>

// What the account's screens share, and what other features put into the settings popup.
struct AccountServices : IService {
    AccountServices(AccountSettings settings, GameManagerService& gameManager, const ConnectivityService& connectivity)
        : settings(std::move(settings)),
          gameManager(gameManager),
          pages(connectivity) {}
    static AccountServices& Current() { return *ServiceManager::Get<AccountServices>(); }

    const AccountSettings settings;
    GameManagerService& gameManager;
    const WebPages pages;
    std::filesystem::path playerFolder;
    std::function<int(int experience)> levelOfExperience = [](int) { return 1; };

    // ---- The settings popup, by the names that its buttons and switches have there.  What nobody fills is hidden ----
    std::map<std::string, std::function<void()>> settingsButtons;        // playerInfo, support, contact, ...
    std::map<std::string, std::function<bool()>> isSettingsButtonShown;  // asked when the popup opens; none: always
    struct Switch {
        std::function<bool()> isOn;
        std::function<void(bool isOn)> set;
        std::function<bool()> isShown = [] { return true; };  // asked when the popup opens
    };
    std::map<std::string, Switch> settingsSwitches;  // notifications, chat, vibration
};
