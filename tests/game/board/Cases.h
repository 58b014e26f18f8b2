/*
 * Feeds text files line by line to case objects, starting a new one at each title and ending the
 * last board of the old one first.
 */
#pragma once
// Reads the cases of a directory.  Each is an object that takes the lines after its title.
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

template<class Case> void PlayCases(const std::filesystem::path& file) {
    std::ifstream text(file);
    std::optional<Case> current;
    int number = 0;
    // The try covers a single line, so an error costs only the current case: it is dropped, and
    // lines are skipped until the next title.
    for (std::string line; std::getline(text, line);) try {
            ++number;
            // Within a board, "# " is a row that begins with a hole, not a title.
            if (line.starts_with("# ") && !(current && current->IsInBoard())) {
                if (current) current->EndBoard();
                current.emplace(fmt::format("{}:{}: {}", file.string(), number, line.substr(2)));
            } else if (current)
                current->Read(line);
        } catch (const std::exception& error) {
            ADD_FAILURE() << file.string() << ":" << number << ": " << error.what();
            current.reset();
        }
    if (current) current->EndBoard();
}

template<class Case> void PlayAllCases(const char* directory) {
    for (auto& file : std::filesystem::directory_iterator(directory))
        if (file.path().extension() == ".txt") PlayCases<Case>(file.path());
}
