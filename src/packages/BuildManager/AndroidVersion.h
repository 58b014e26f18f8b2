#pragma once
// The device's Android SDK level.  A desktop has none, and counts as no old device.
struct AndroidVersion {
    enum class ApiLevel { ApiLevel25 = 25 };

    static int SdkInt() { return 0; }
    static bool IsApiLevelLessThanOrEqual(ApiLevel level) { return SdkInt() > 0 && SdkInt() <= int(level); }
};
