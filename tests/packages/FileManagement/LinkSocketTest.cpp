/*
 * Checks that a later start can hand its link to the game that already uses the folder, which
 * collects the links in order with Receive. HandOver returns false when nobody listens, so that
 * the caller knows the link was not taken.
 */
#include "packages/FileManagement/LinkSocket.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

TEST(LinkSocket, TheGameThatUsesTheFolderTakesTheLinksOfLaterStarts) {
    // A socket's own address could not hold such a name.
    const std::filesystem::path parent =
        std::filesystem::temp_directory_path() / (std::string(120, 'x') + std::to_string(getpid()));
    std::filesystem::create_directories(parent);
    const std::string folder = parent / "player";
    EXPECT_FALSE(LinkSocket::HandOver(folder, "brevlin://1"));
    {
        // The second socket takes the folder over from the first, as after a kill, and gets the
        // links.
        LinkSocket killed(folder), running(folder);
        EXPECT_TRUE(LinkSocket::HandOver(folder, "brevlin://2"));
        EXPECT_TRUE(LinkSocket::HandOver(folder, "brevlin://3"));
        // Too long to be taken, and it must not turn up in Receive either.
        EXPECT_FALSE(LinkSocket::HandOver(folder, std::string(5000, 'x')));
        EXPECT_EQ(running.Receive(), (std::vector<std::string>{"brevlin://2", "brevlin://3"}));
        EXPECT_TRUE(running.Receive().empty());
        using enum std::filesystem::perms;
        EXPECT_EQ(std::filesystem::status(folder + ".link").permissions() & (group_all | others_all), none);
    }
    EXPECT_FALSE(LinkSocket::HandOver(folder, "brevlin://4"));
    std::filesystem::remove_all(parent);
}
