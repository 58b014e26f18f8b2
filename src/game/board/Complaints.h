#pragma once
// Collects what is wrong with data files, each with its place, so that all of it can be told at once.
#include <string>
#include <vector>

struct Complaints {
    std::vector<std::string> all;

    void Add(const std::string& place, const std::string& text) { all.push_back(place + ": " + text); }
    // Runs a piece of the reading; a DataError within it becomes a complaint.
    template<class Read> bool Collect(const std::string& place, Read read) {
        try {
            read();
            return true;
        } catch (const DataError& error) {
            Add(place, error.what());
            return false;
        }
    }
    void ThrowIfAny() const {
        if (!all.empty()) throw DataError(fmt::format("{}", fmt::join(all, "\n")));
    }
};
