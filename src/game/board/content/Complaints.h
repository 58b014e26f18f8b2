#pragma once
// Collects what is wrong with data files, each with its place, so that all of it can be told at once.
#include <string>
#include <vector>

struct Complaints {
    std::vector<std::string> all;
    std::vector<std::string>* unread = nullptr;  // takes the keys that nobody reads; null: they do not matter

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
    JsonStyle Style(const std::string& place) const {
        JsonStyle style{.anyCase = true};
        if (unread)
            style.unknown = [=, unread = unread](const std::string& key) {
                unread->push_back(fmt::format("{}: nobody reads \"{}\"", place, key));
            };
        return style;
    }
    void ThrowIfAny() const {
        if (!all.empty()) throw DataError(fmt::format("{}", fmt::join(all, "\n")));
    }
};
