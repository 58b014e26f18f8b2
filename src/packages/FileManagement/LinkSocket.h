#pragma once
#include <string>
#include <vector>

// Where the game that is using a data folder takes links from later starts.  Only this user can reach it.
class LinkSocket {
public:
    explicit LinkSocket(const std::string& folder);  // none for an empty name
    ~LinkSocket();
    LinkSocket(const LinkSocket&) = delete;

    std::vector<std::string> Receive();  // what has arrived; never waits

    static bool HandOver(const std::string& folder, const std::string& link);  // false: no game takes it

private:
    std::string path;
    int descriptor = -1;
};
