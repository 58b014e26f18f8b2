#include "Name.h"

#include <mutex>
#include <shared_mutex>

// Texts are added, never moved or removed, so reading one needs no lock.  Only used pages of the table cost memory.
static constexpr std::uint32_t most = 1 << 20;
static const std::string* texts[most];

Name::Name(std::string_view text) {
    static std::shared_mutex mutex;
    static std::unordered_map<std::string_view, std::uint32_t> numbers;
    if (text.empty()) return;
    {
        std::shared_lock lock(mutex);
        if (auto found = numbers.find(text); found != numbers.end()) {
            number = found->second;
            return;
        }
    }
    std::unique_lock lock(mutex);
    auto next = std::uint32_t(numbers.size() + 1);
    if (next == most) throw std::length_error("there are too many names");
    if (auto found = numbers.find(text); found != numbers.end())
        number = found->second;
    else {
        texts[next] = new std::string(text);
        numbers.emplace(*texts[next], next);
        number = next;
    }
}

const std::string& Name::ToText() const {
    static const std::string none;
    return number ? *texts[number] : none;
}

Name Name::FromNumber(std::uint32_t number) {
    Name name;
    name.number = number;
    return name;
}
