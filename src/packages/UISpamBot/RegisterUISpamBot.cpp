/*
 * Makes the test runner known to the type registry by name.
 */
#include "RegisterUISpamBot.h"

#include "UISpamTestRunner.h"

void RegisterUISpamBot(Types& types) { types.Add<UISpamTestRunner>("Vantrel.UISpamBot.UISpamTestRunner"); }
