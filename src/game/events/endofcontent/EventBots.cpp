/*
 * Invents competitors from a seed and tells what each has scored at a given time. CreateBots sets
 * a total for each bot, spreads it over days, actions and visits, and stores only the visits;
 * ScoreAt then works from these and the clock, without any running state. All steps share one
 * random generator, so an added, dropped or moved draw changes every plan that follows it.
 */
#include "EventBots.h"

#include "EndOfContentCycle.h"
#include "game/framework/utilities/ListUtils.h"

// Saves remember only the seed, so the order of the draws and the precision of the numbers may not change.
static int Nearest(double number) { return int(std::nearbyint(number)); }

static constexpr int day = 86400;

// ---- A bot's plan ----

using Day = std::vector<int>;  // the scores of its actions

// How busy each day is: a few peak days take most of the actions.
static std::vector<float> DayWeights(int days, int peaks, float factor, RandomNumberProvider& random) {
    // The weights add up to one. With 7 days, 2 peaks and a factor of 5, a peak gets 5 / 15, a
    // quiet day a fifth of that, and together they make 2/3 + 1/3.
    const float peak = factor / (factor * float(peaks) + float(days - peaks));
    std::vector<float> weights(std::size_t(days - peaks), peak / factor);
    weights.resize(std::size_t(days), peak);
    ListUtils::Shuffle(weights, random);
    return weights;
}

static float NextMultiplier(float level, RandomNumberProvider& random) {
    float next = random.NextSingle() * 1.8f + 0.1f;
    // The level is one plus what the multipliers so far have gone above or below one each. When it
    // strays too far, a draw that would carry it further is replaced by one from a range that
    // leans back.
    if (level > 1.2f && next > 1)
        next = random.NextSingle() * 1.2f + 0.1f;
    else if (level < 0.3f && next < 1)
        next = random.NextSingle() * 1.3f + 0.6f;
    if (next <= 1.8f) return next;
    // Both are drawn before either is tested, so the second draw is used up even when luck doesn't
    // need it.
    const float luck = random.NextSingle(), size = random.NextSingle();
    if (luck > 0.99f) return next + size * 10;
    return size > 0.95f ? next + random.NextSingle() * 5 : next;
}

static Day CreateDay(int actions, int scorePerAction, RandomNumberProvider& random) {
    std::vector<float> multipliers;
    float level = 1;
    for (int i = 0; i < actions; ++i) {
        multipliers.push_back(NextMultiplier(level, random));
        level += multipliers.back() - 1;
    }
    // Brings the average back to one. Multipliers of 1.5 and 1.2 end at a level of 1.7: the first
    // falls by 1.4 to 0.1, the level to 0.3, and the missing 0.7 goes back to the first, which
    // makes 0.8 + 1.2 = 2 for two actions.
    for (float& multiplier : multipliers) {
        if (level <= 1) break;
        const float taken = std::min(multiplier - 0.1f, level - 0.1f);
        multiplier -= taken;
        level -= taken;
    }
    if (level <= 1 && !multipliers.empty()) multipliers.front() += 1 - level;
    ListUtils::Shuffle(multipliers, random);
    Day scores;
    for (float multiplier : multipliers) scores.push_back(Nearest(multiplier * float(scorePerAction)));
    return scores;
}

static void CorrectSum(std::vector<Day>& days, int total, RandomNumberProvider& random) {
    int sum = 0;
    for (const Day& scores : days) sum = std::accumulate(scores.begin(), scores.end(), sum);
    // Needs at least one day and one action in each, which the rounding up in CreateBotBehaviour
    // provides.
    auto pick = [&]() -> int& {
        Day& chosen = days[std::size_t(random.Next(int(days.size())))];
        return chosen[std::size_t(random.Next(int(chosen.size())))];
    };
    for (; sum < total; ++sum) ++pick();
    // Only scores above zero can give a point away. After 200 misses in all it stops, even if the
    // sum is still too high.
    for (int failures = 0; sum > total && failures < 200;)
        if (int& score = pick(); score > 0)
            --score, --sum;
        else
            ++failures;
}

static void AddVisits(std::vector<EventBot::Visit>& visits, int dayNumber, const Day& scores,
                      RandomNumberProvider& random) {
    constexpr int margin = 60, latestStart = 85800, longest = 600;
    const int opens = dayNumber * day + margin, closes = (dayNumber + 1) * day - margin;
    for (std::size_t next = 0; next < scores.size();) {
        // A visit stays within its day: the latest start is 85860 seconds into it, and the end is
        // cut off at 86340. Visits may overlap and aren't sorted, which ScoreAt doesn't mind.
        const int start = opens + Nearest(random.NextSingle() * float(latestStart));
        const int end = std::min(start + Nearest(random.NextSingle() * float(longest)) + 120, closes);
        const float left = float(scores.size() - next);
        // At least one action, so that the loop ends, and at most about half of the rest: with 9
        // left, from 1 to 5.
        const int count = Nearest(std::max(random.NextSingle() * (left - 1) * 0.5f, 0.0f) + 1);
        EventBot::Visit visit = {start, end};
        for (int i = 0; i < count && next < scores.size(); ++i) visit.score += scores[next++];
        visits.push_back(visit);
    }
}

static std::vector<EventBot::Visit> CreateBotBehaviour(int total, int days, RandomNumberProvider& random) {
    const int peaks = random.Next(1, days);
    const float factor = 1 / (random.NextSingle() * 0.4f + 0.1f);
    const int actions = std::max(days * Nearest(random.NextSingle() * 150 + 20), total);
    std::vector<Day> plan;
    for (float weight : DayWeights(days, peaks, factor, random))
        plan.push_back(CreateDay(int(std::ceil(weight * float(actions))), total / actions, random));
    CorrectSum(plan, total, random);
    std::vector<EventBot::Visit> visits;
    for (int number = 0; number < days; ++number) AddVisits(visits, number, plan[std::size_t(number)], random);
    return visits;
}

// ---- All of them ----

std::vector<EventBot> EventBotBuilder::CreateBots(const QJEventDefinition& event, RandomNumberProvider& random) {
    constexpr float highestTotal = 100'000;
    const std::int64_t length = EndOfContentCycle::LengthOf(event);
    const int days = int(std::min<std::int64_t>(length / day, 366));
    if (days < 2) return {};
    std::vector<float> engagements;
    // The clamp comes before the cast, as a negative count would become a huge size.
    for (const EventBotDefinition& kind : event.bots)
        engagements.insert(engagements.end(), std::size_t(std::clamp(kind.botCount, 0, 1000)), kind.engagement);
    ListUtils::Shuffle(engagements, random);
    std::vector<EventBot> bots;
    for (std::size_t i = 0; i < engagements.size(); ++i) {
        // The shuffled position makes the field uneven. With an engagement of 0.01, the third bot
        // of a 7-day event gets 0.01 * 3 * 10080 minutes, about 302 points.
        const float total = engagements[i] * float(i + 1) * float(length / 60);
        bots.push_back({CreateBotBehaviour(Nearest(std::clamp(total, 0.0f, highestTotal)), days, random)});
    }
    return bots;
}

int EventBot::ScoreAt(std::int64_t time, std::int64_t eventStart, int scorePerAction) const {
    int score = 0;
    for (const Visit& visit : Behaviour) {
        const std::int64_t passed = time - eventStart - visit.start, length = visit.end - visit.start;
        if (passed <= 0) continue;
        // A visit under way counts by its share: 150 of 600 seconds of a visit worth 10 give 2.5,
        // rounded to 2.
        score += length > 0 ? Nearest(std::min(double(passed) / double(length), 1.0) * visit.score) : visit.score;
    }
    // Rounded down to whole actions, so 47 points at 5 an action show as 45.
    return scorePerAction > 0 ? score / scorePerAction * scorePerAction : 0;
}
