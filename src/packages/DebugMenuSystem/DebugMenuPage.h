#pragma once
#include "DebugRows.h"

// A page of the debug menu.  It adds its rows each time it opens, from the live objects; when it closes, the rows are
// destroyed and its routines end.  A page whose feature is missing says so in a label, and logs nothing.
class DebugMenuPage : public Component, public DebugRows {
public:
    void Refresh();  // builds the rows anew

protected:
    virtual void OnPageOpened() {}
    virtual void OnPageClosed() {}
    static void CloseDebugMenu();  // before an action on the game that the tester wants to watch

private:
    friend class DebugMenu;
    void Open();
    void Close();
    std::function<void()> addSubPageButtons;
};

// Makes a page's class known by its name, which data/DebugMenuSettings.json then lists.  It stands in the source file.
#define DEBUG_PAGE(Class)                                                                                              \
    static const bool isDebugPage##Class = (Types::All().Add<Class>("Vantrel.Debug." #Class), true)
