#pragma once
#include "packages/CommunicationServices/Http/HttpRequest.h"

// What goes wrong with the next calls of a route.  The members combine: a status with `loseAnswer` is a gateway that
// reports an error although the call went through.
struct Trouble {
    // The beginning of "PUT /session/..."; empty matches every call.  "SOCKET" matches a new websocket, which is sent
    // `body` and closed, or refused with `status`.
    std::string route;
    int times = 1;
    double seconds = 0;       // the answer is late by this much
    int bytesPerSecond = 0;   // ... and trickles in; 0: at once
    int status = 0;           // the call is not applied, and this is the answer
    std::string body;         // ... with this body
    HttpHeaders headers;      // ... and these headers
    bool cut = false;         // the connection ends in the middle of the answer
    bool loseAnswer = false;  // the call is applied, and the connection ends without its answer
    bool gone = false;        // the call is not applied, and the connection ends without an answer
    bool dead = false;        // the call goes well, and then its connection takes nothing more, and nobody is told

    // ---- What other servers on the way do to a good answer ----
    bool compressed = false;  // its tag says so, if the game takes compressed answers
    std::string charset;      // joins the media type

    void Describe(Fields& fields) {
        fields("route", route);
        fields("times", times);
        fields("seconds", seconds);
        fields("bytesPerSecond", bytesPerSecond);
        fields("status", status);
        fields("body", body);
        fields("headers", headers);
        fields("cut", cut);
        fields("loseAnswer", loseAnswer);
        fields("gone", gone);
        fields("dead", dead);
        fields("compressed", compressed);
        fields("charset", charset);
    }
};
