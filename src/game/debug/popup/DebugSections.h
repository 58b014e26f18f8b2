#pragma once
// The sections of the two debug popups, at home and in a level.  DebugSections.cpp lists them in order; a feature gives
// its own their bodies in one new file of sections/, which needs no registration:
//
//     DEBUG_SECTION(ResetAllTutorials) { popup.AddButton("Reset all tutorials", [] { ... }); }
//
// A section without a body is passed over.  One that stands in both popups has one body.
#include "DebugPopup.h"

using DebugSectionOrder = std::vector<std::vector<const char*>>;  // the buttons of each inner list share a row
const DebugSectionOrder& MainMenuDebugSections();
const DebugSectionOrder& MatchDebugSections();

void PopulateDebugPopup(DebugPopup& popup, const DebugSectionOrder& order);

std::map<std::string, void (*)(DebugPopup&)>& DebugSectionBodies();

#define DEBUG_SECTION(Name)                                                                                            \
    void DebugSectionOf##Name(DebugPopup&); /* not static: the linker refuses a second body for the section */         \
    static const bool hasDebugSection##Name = DebugSectionBodies().emplace(#Name, DebugSectionOf##Name).second;        \
    void DebugSectionOf##Name(DebugPopup& popup)
