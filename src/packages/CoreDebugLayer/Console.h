#pragma once
// The console in which all lines of the program end, whoever logs them.
class Console : public Tracked {
public:
    // Takes over the log until it is destroyed.  Lines from the level `printed` on also go to the sink before it.
    Console(MainLoop& loop, LogLevel printed);
    ~Console() override;
    void SetLogLevel(LogLevel level);  // lines below it are dropped altogether
    LogLevel GetLogLevel() const;
    LogSink Unfiltered() const;  // drops nothing: for what somebody has asked this game to write

    // Raised in the next frame, whichever thread wrote the line.  An exception that a guard caught comes as Fatal.
    Event<LogLevel, const std::string&> lineLogged;
    // Raised before that for a Fatal line, with the exception that was being handled when it was written, if any.
    Event<const std::string&, std::exception_ptr> exceptionLogged;

private:
    struct Link;  // what other threads may still hold
    std::shared_ptr<Link> link;
};
