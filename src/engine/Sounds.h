#pragma once
// Sounds by the name of their event: "ui/select".
class Sounds {
public:
    Event<std::string> played;
    void Play(const std::string& event) { played.Raise(event); }
};
