#pragma once
// Case and alphabetical order of what players read, by the rules of a language ("de", "pt_BR", "zh-Hans") and never
// by the machine's locale.  An unknown language gets the rules that most languages share.
#include <memory>
#include <string>
#include <string_view>

struct UCollator;

std::string ToLower(std::string_view text, const std::string& language);
std::string ToUpper(std::string_view text, const std::string& language);
std::string
FoldCase(std::string_view text);  // equal for texts that differ only in case: for searching, not for showing

// Whether two texts differ in nothing but case, accents and the space around them: for a word that players have to
// type.
bool HaveSameLetters(std::string_view a, std::string_view b);

// A "less than" for sorting and for maps:  std::ranges::sort(members, Collation("sv"), &Member::name);
// Making one is slow, copying it is not.
class Collation {
public:
    explicit Collation(const std::string& language);
    int Compare(std::string_view a, std::string_view b) const;  // -1, 0 or 1
    bool operator()(std::string_view a, std::string_view b) const { return Compare(a, b) < 0; }

private:
    std::shared_ptr<UCollator> collator;
};
