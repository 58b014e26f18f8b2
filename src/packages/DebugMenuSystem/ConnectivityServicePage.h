#pragma once
#include "DebugMenuPage.h"
#include "engine/TextEntry.h"
#include "packages/ConnectivityService/ConnectivityService.h"

class Label;
class TextEntry;
class Toggle;

// Shows whether the game may go online and why, and decides it in the service's place.
class ConnectivityServicePage : public DebugMenuPage {
public:
    void OnOverrideChanged(ConnectivityOverrideStates state);
    void OnOverrideNextSessionChanged(bool isOn);
    void ErrorShelflife(std::string milliseconds);

    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    Ref<ConnectivityService> connectivityService;
    Ref<Label> status;
    Ref<Toggle> overrideNextSession;
    Ref<TextEntry> shelfLife;
};
