#pragma once
// How the game introduces itself to servers, since many firewalls refuse who has no name.  The start-up adds the
// version.
struct UserAgent {
    static inline std::string text = "Brevlin";
};
