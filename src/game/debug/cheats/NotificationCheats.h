/*
 * Declares the row with which testers try out local notifications.
 */
#pragma once

class DebugRows;

void AddTestNotificationButton(DebugRows& rows);
