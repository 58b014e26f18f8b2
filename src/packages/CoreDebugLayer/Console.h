#pragma once
// The console in which all lines of the program end, whoever logs them.
class Console : public Tracked {
public:
    // Takes over the log until it is destroyed.  Lines below the given level are not printed.
    Console(MainLoop& loop, LogLevel printed);
    ~Console() override;

    // Raised in the next frame, whichever thread wrote the line.  An exception that a guard caught comes as Fatal.
    Event<LogLevel, const std::string&> lineLogged;

private:
    struct Link;  // what other threads may still hold
    std::shared_ptr<Link> link;
    LogSink before;
};
