/*
 * Declares the one call that registers the account feature's classes.
 */
#pragma once

void RegisterAccount(Types& types);
