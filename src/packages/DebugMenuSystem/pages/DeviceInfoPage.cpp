/*
 * Lists build, hardware and system data as "name: value" labels. The values are read once when the
 * page opens, from the build data, SDL, /proc, uname and the engine, and do not change while it is
 * shown. What cannot be found is given as "unknown".
 */
#include "engine/Engine.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

#include <SDL.h>
#include <fstream>
#include <sys/utsname.h>

static constexpr auto unknown = "unknown";

// The rest of the file's first line that begins with the prefix.
static std::string SystemValue(const char* file, std::string_view prefix = "") {
    // A file that cannot be opened yields no lines and so ends in "unknown", too. With the default
    // empty prefix, the first line matches.
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(prefix)) return Trimmed(line.substr(prefix.size()));
    return unknown;
}

// What build this is, and what it runs on.
class DeviceInfoPage : public DebugMenuPage {
    void OnPageOpened() override {
        const BuildData& build = Build::Data();
        AddHeading("App");
        AddValue("Product Name", build.ApplicationIdentifier);
        AddValue("Platform", SDL_GetPlatform());
        AddValue("Version", build.ApplicationVersion);
        AddValue("Install Mode", Build::IsProduction() ? "Store" : "DeveloperBuild");
        AddValue("Kavon Version", build.ApplicationVersion);  // the engine is built with the game

        AddHeading("Device Hardware");
        AddValue("VRam", unknown);  // OpenGL does not tell
        AddValue("Ram", SDL_GetSystemRAM());
        // The first core's line stands for all. "2400.000" is cut at the point to "2400";
        // "unknown" has no point and passes through whole.
        AddValue("CPU Clock Speed", Split(SystemValue("/proc/cpuinfo", "cpu MHz\t\t:"), ".").front());
        AddValue("CPU Core Count", SDL_GetCPUCount());

        // Zeroed beforehand, so that the fields are empty texts if uname fails.
        utsname system = {};
        uname(&system);
        const auto& locales = Engine::Current().locales;
        AddHeading("Device Software");
        AddValue("System Lanugage", locales.empty() ? unknown : locales.front());
        // The plus signs turn the char arrays into pointers, which are formatted as text up to the
        // terminating zero.
        AddValue("OS", fmt::format("{} {} {}", +system.sysname, +system.release, +system.machine));
        AddValue("Device Name", +system.nodename);
        AddValue("Model", Device::Model());
    }

    void AddValue(const char* name, const auto& value) { AddLabel(fmt::format("{}: {}", name, value)); }
};
DEBUG_PAGE(DeviceInfoPage);
