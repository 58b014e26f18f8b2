#pragma once
#include "base/Base.h"

// What an event's medallion shows and does while the event is in one of its states.  The medallion of a type is a table
// of these; in a state without a row there is none.
struct MedallionFace {
    std::string state;
    std::function<bool()> when = {};                  // none: always in that state; the first face that fits is worn
    std::string picture;                              // keys of the event
    std::function<std::string()> choosePicture = {};  // in place of it, when the face comes up
    std::string background = "";                      // none: the picture has its own
    std::function<DateTime()> countsTo = {};          // none: the event's end
    std::string timeText = "";                        // "Starts in {0}"; empty: the time alone
    std::string endedText = "Info[Event_Ended]";      // when that time is over
    std::function<std::string()> words = {};  // in place of the time: a rank, or that the event is still loading
    std::function<float()> progress = {};     // fills the ring, from 0 to 1; none: there is no ring
    std::function<std::string()> badge = {};  // "!", or a number; no badge while it is empty
    std::string badgePicture = "";            // a key of the event; none: the usual badge
    bool isNew = false;                       // it says so: the player has yet to join
    std::string extra = "";                   // the path of a screen that lies over the medallion

    // The reason for which the popup opens by itself.  It is asked once home is quiet, and a true answer uses it up.
    std::function<bool()> takeNews = {};
    std::function<void(const std::string& context)> open = {};
    std::function<bool()> leadsToPrize = {};  // it draws the eye; none: once the event is ending
    bool needsServer = false;  // a tap waits for the login of the start, and without a connection says so:
    std::string offlineText = "Info[Generic_ConnectToContinue]";
    std::string waitingTitle = "Header[Connecting]";  // heads the popup that waits for that login
    const char* tapContext = "Medallion";             // what analytics call a tap
    const char* newsContext = nullptr;                // and a popup that opens by itself; none: the same
    const char* linkContext = nullptr;                // and one that a link opens; none: the same
};
