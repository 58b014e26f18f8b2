/*
 * Gathers user properties about the device, its switches, the theme and the experiments. The
 * constructor reads the hardware facts once; GetUserProperties copies them and adds what can
 * change, read anew from the services at each call. Those services are held by reference and must
 * outlive this object.
 */
#include "DeviceUserProperties.h"

#include "game/framework/application/UpdateController.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/settings/KavonRemoteConfigController.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/Haptics/HapticFeedbackService.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <fstream>

static std::string StoreName(StoreVendor vendor) {
    switch (vendor) {
    case StoreVendor::Apple: return "iOS";
    case StoreVendor::GooglePlay: return "GooglePlay";
    case StoreVendor::Amazon: return "Amazon";
    default: return "undefined";
    }
}

// The file gives kilohertz, so 2400000 becomes 2400. If it cannot be opened, the number stays 0
// and 0 is reported.
static int ProcessorMegahertz() {
    long kilohertz = 0;
    std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq")
        >> kilohertz;  // containers have no such file
    return int(kilohertz / 1000);
}

static Json FactsOfDevice() {
    GLint textureSize = 0, videoMemory = 0;
    bool hasEtc2 = false, hasAstc = false;
    float dotsPerInch = 0;
    // GL queries need a current context; without one the sizes stay 0 and the formats false. The
    // result is kept from construction on, so a window opened later does not correct it.
    if (SDL_GL_GetCurrentContext()) {  // nothing is drawn without a window
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &textureSize);
        hasEtc2 = epoxy_has_gl_extension("GL_ARB_ES3_compatibility");
        hasAstc = epoxy_has_gl_extension("GL_KHR_texture_compression_astc_ldr");
        // Only drivers with this extension know the query; elsewhere vram stays 0. The answer is
        // in kilobytes, so the division below turns 8388608 into 8192 megabytes.
        if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info"))
            glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &videoMemory);
        SDL_GetDisplayDPI(0, &dotsPerInch, nullptr, nullptr);
    }
    return {{"store", StoreName(Build::Data().StoreVendor)},
            {"max_supported_texture_size", textureSize},
            {"supported_texture_format_etc2", hasEtc2},
            {"supported_texture_format_astc", hasAstc},
            {"vram", videoMemory / 1024},
            {"ram", SDL_GetSystemRAM()},
            {"cpu_clock", ProcessorMegahertz()},
            {"cpu_cores", SDL_GetCPUCount()},
            {"screen_density", dotsPerInch},
            {"is_now_gg", KavonRemoteConfigController::CheckForNowGG()}};
}

DeviceUserProperties::DeviceUserProperties(const UpdateController& pump, const IMuteSwitches& sounds,
                                           const HapticFeedbackService& haptics, const ContentEngineService& content,
                                           const ThemeManager& themes)
    : pump(pump),
      sounds(sounds),
      haptics(haptics),
      content(content),
      themes(themes),
      device(FactsOfDevice()) {}

// Only what is named as a test; the rest is content that everybody gets.
static Json ExperimentsAmong(const std::vector<std::string>& ids) {
    Json experiments = Json::array();
    // The comparison uses a lower-case copy, but the id is reported as spelled: "Spring ABTest" is
    // kept, while "Spring AB-Test" matches no tag and is dropped.
    for (const std::string& id : ids)
        if (std::ranges::any_of(std::array{"abtest", "ab test", "a/btest", "a/b test"},
                                [name = ToLower(id)](const char* tag) { return name.contains(tag); }))
            experiments.push_back(id);
    return experiments;
}

Json DeviceUserProperties::GetUserProperties() const {
    // Works on a copy, since the stored facts are const and shared by all calls.
    Json properties = device;
    properties["client_timestamp"] = TimestampForAnalytics(TimeUtils::GetDateTimeUtcNow());
    properties["session_time"] = pump.TimeRunning;
    // The switches tell what is muted, while the properties tell what is on, hence the negation.
    properties["vo_on"] = !sounds.IsMuted(MuteAudioType::Vo);
    properties["sfx_on"] = !sounds.IsMuted(MuteAudioType::Sfx);
    properties["music_on"] = !sounds.IsMuted(MuteAudioType::Music);
    properties["haptics_on"] = haptics.IsEnabled();
    properties["home_background"] = themes.GetThemeId();
    properties["experiment_groups"] = content.ContentData().GetExperimentLabels();
    properties["user_experiments"] = ExperimentsAmong(content.ContentData().GetAnalyticsIds());
    return properties;
}
