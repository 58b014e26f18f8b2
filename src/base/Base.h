#pragma once
// Precompiled, and thereby known to every file: the standard library, fmt, JSON and the habits of this code.
#include <algorithm>
#include <chrono>
#include <cmath>
#include <expected>
#include <map>
#include <memory>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include <fmt/format.h>

#include "Event.h"
#include "Json.h"
#include "Log.h"
#include "Task.h"
#include "Text.h"
#include "Time.h"
#include "Types.h"

// What half of all files would instantiate again.  The code itself is in Base.cpp.
extern template class std::vector<std::string>;
extern template class std::vector<int>;
extern template class std::vector<AnyTask>;
extern template class std::optional<std::string>;
extern template class std::optional<int>;
extern template struct TaskResult<std::string>;
extern template struct TaskResult<bool>;
extern template struct TaskResult<int>;
inline void UseWhatIsCommon(std::string text, Fields& fields, std::vector<std::string>& texts,
                            std::vector<int>& numbers, float& real) {
    text = "a" + text + "b" + text + 'c' + std::to_string(1);
    fields("texts", texts);
    fields("numbers", numbers);
    fields("real", real);
    texts.push_back(text);
    (void)WhenAll(Seconds(1), Task<>());
}
