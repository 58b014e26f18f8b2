#pragma once

// What an animator's parameters must be, all at once: "Move Resolved, !isAngry, stars=3, Moves left<6".  A bare name
// asks for a trigger that is set or a parameter that is not 0.  An empty list always holds.
struct AnimatorConditions {
    struct Condition {
        std::string parameter;
        char comparison = '=';  // or < or >
        bool isNegated = false;
        double value = 0;
    };
    std::vector<Condition> all;

    bool Hold(const std::function<double(const std::string& parameter)>& valueOf) const;
    bool Mention(const std::string& parameter) const;
    std::string ToText() const;
    static AnimatorConditions FromText(const std::string& text);
};
