#pragma once
#include "base/Base.h"

#include <filesystem>

class Preferences;
class Resources;

ENUM(ContentQuality, High, Medium, Low);

// Decides in which quality this device gets its content: a stored choice wins, then come the rules of
// data/ClientQuality, and without either the quality is medium.
class QJClientQualityResolver {
public:
    struct Device {
        std::string model;
        std::int64_t width = 0, height = 0, memory = 0;  // pixels of the screen, megabytes
        static Device Current();
    };
    // Rules in the player's folder hide the shipped ones.
    QJClientQualityResolver(const std::filesystem::path& playersFolder, const Resources& shipped,
                            const Preferences& preferences, Device device = Device::Current());

    ContentQuality GetClientQuality() const;

private:
    struct DeviceModelCriteria {
        ContentQuality Quality = ContentQuality::Medium;
        std::vector<std::string> Models;
        void Describe(Fields& fields);
    };
    struct ResolutionCriteria {
        ContentQuality Quality = ContentQuality::Medium;
        int MinPixels = 0, MinWidth = 0, MinHeight = 0;
        void Describe(Fields& fields);
    };
    struct MemoryCriteria {
        ContentQuality Quality = ContentQuality::Medium;
        int MinMemory = 0;
        void Describe(Fields& fields);
    };
    struct ClientQualityInfo {  // of the last three, the first entry that fits counts, and the lowest of them wins
        std::vector<DeviceModelCriteria> DeviceModel;
        std::vector<ResolutionCriteria> Resolution;
        std::vector<MemoryCriteria> Memory, VideoMemory;
        void Describe(Fields& fields);
    };
    static std::optional<ClientQualityInfo> TryLoad(const Resources& folder);

    const Preferences& preferences;
    const Device device;
    std::optional<ClientQualityInfo> rules;
};
