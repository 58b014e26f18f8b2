#pragma once
// Each class has its logger, beside its code:
//   static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.TimeService.TimeService");
//   debug.Warn("No answer from {} after {} tries", host, tries);
// Until the start-up has read the logging configuration, loggers are silent.
struct LoggerState;

class IDebug {
    struct Writer {
        LoggerState* logger;
        LogLevel level;

        bool IsEnabled() const;
        void operator()(const std::string& message, std::exception_ptr error = nullptr) const;
        template<class First, class... Rest>
        void operator()(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) const {
            if (IsEnabled()) (*this)(fmt::vformat(format, fmt::make_format_args(first, rest...)));
        }
    };

public:
    explicit IDebug(LoggerState* logger);
    bool IsVerboseEnabled() const { return Verbose.IsEnabled(); }
    bool IsErrorEnabled() const { return Error.IsEnabled(); }

    Writer Verbose, Debug, Info, Warn, Error, Fatal;
};

class DebugManager {
public:
    static IDebug GetDebug(const std::string& fullTypeName);  // at any time, from any thread
    static void
    Initialise(const std::string& configuration);          // as ConfigurationBuilder makes it; complaints are logged
    static void EmergencyLog(const std::string& message);  // past all configuration

    // A trail for crash reports.  The first ten wait for a crash reporter that is yet to come.
    static void BreadcrumbLeft(const std::string& text);
    static std::function<void(const std::string& text)> InstOnBreadcrumbLeft;
    static std::vector<std::string> unsentBreadcrumbs;
};
