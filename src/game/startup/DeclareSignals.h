#pragma once

class SignalBus;

void DeclareSignals(SignalBus& signalBus);  // all that may be sent; a room that adds a signal adds its line
