#pragma once
// For which devices and players a file is made, as sets of flags.
enum class DLCLanguage : std::uint16_t {
    None = 0,
    English = 1,
    French = 2,
    Italian = 4,
    German = 8,
    Spanish = 16,
    SpanishLatinAmerican = 32,
    PortugueseBrazilian = 64,
    Russian = 128,
    Korean = 256,
    Japanese = 512,
    ChineseSimplified = 1024,
    ChineseTraditional = 2048,
    All = 0xffff,
};
enum class DLCPlatform : std::uint16_t {
    None = 0,
    IOS = 1,
    Android = 2,
    Windows = 4,
    MacOSX = 8,
    WebGL = 16,
    All = 0xffff
};
enum class DLCQualityLevel : std::uint16_t { None = 0, Low = 1, Medium = 2, High = 4, All = 0xffff };

template<class T>
concept DLCFlags = __is_same(T, DLCLanguage) || __is_same(T, DLCPlatform) || __is_same(T, DLCQualityLevel);
template<DLCFlags T> constexpr T operator|(T a, T b) { return T(unsigned(a) | unsigned(b)); }

// What the game server calls them: the texts of the flags that are set, or "any".
namespace DLCFileFlags {
std::vector<std::string> LanguageFlagsToStrings(DLCLanguage flags);
std::vector<std::string> PlatformFlagsToStrings(DLCPlatform flags);
std::vector<std::string> QualityLevelFlagsToStrings(DLCQualityLevel flags);
}
