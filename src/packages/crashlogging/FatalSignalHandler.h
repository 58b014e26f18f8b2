#pragma once
#include <csignal>

// While it lives, a fatal signal leaves a report before it goes on to whoever handled it earlier.  A crashed process
// can't allocate or lock, so all but the signal's name and the stack is prepared beforehand.
class FatalSignalHandler {
public:
    struct File {
        std::string path, contents;
    };
    struct PreparedReport {
        std::vector<std::string> folders;  // made in this order
        std::string messagePath, stackPath;
        std::vector<File> files;
    };

    FatalSignalHandler();  // on the main thread, whose stack overflows it then reports too
    ~FatalSignalHandler();
    FatalSignalHandler(const FatalSignalHandler&) = delete;

    void Prepare(PreparedReport report);  // replaces the one before; from any thread

private:
    static constexpr std::size_t stackSize = 256 * 1024;
    const std::unique_ptr<char[]> handlerStack = std::make_unique_for_overwrite<char[]>(stackSize);
    stack_t stackBefore = {};
};
