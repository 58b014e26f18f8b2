/*
 * Declares one function, which takes the caller's Types object by reference.
 */
#pragma once

void RegisterKitchenTasks(Types& types);
