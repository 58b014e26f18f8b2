#pragma once
#include "base/Base.h"

class DebugRows;

// Rows that drive clans without their screens.  Once an action has ended, `answered` hears what came of it: whoever
// shows the rows then builds them anew.  What the server sends late is added below, unless the rows are gone by then.
namespace ClanCheats {
using Answered = std::function<void(const std::string& result)>;
void AddOwnClan(DebugRows& rows);                          // what is known of it
void AddMembers(DebugRows& rows, Answered answered);       // whom the leader may kick or promote
void AddForm(DebugRows& rows, Answered answered);          // founds a clan, or changes his own
void AddSearch(DebugRows& rows, Answered answered);        // the results of earlier searches stay
void AddRecommended(DebugRows& rows, Answered answered);   // clans to join
void AddJoinRequests(DebugRows& rows, Answered answered);  // to the clan that he leads
void AddLeaveButton(DebugRows& rows, Answered answered);
}
