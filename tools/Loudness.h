#pragma once
// How loud a sound is to the ear: after ITU-R BS.1770, but over 100 ms, as short sounds need it.
#include <algorithm>
#include <cmath>
#include <vector>

struct Frame {
    float left = 0, right = 0;
};

// In decibels.  Silence and quiet passages do not count.
inline double Loudness(const std::vector<Frame>& sound, int rate) {
    struct Filter {
        double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        double operator()(double x) {
            double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = x1, x1 = x, y2 = y1;
            return y1 = y;
        }
    };
    // The head lifts what is high; what is very low is hardly heard.
    double k = std::tan(M_PI * 1681.97 / rate), high = std::pow(10, 4 / 20.0), band = std::pow(high, 0.4997);
    double a0 = 1 + k / 0.7072 + k * k;
    Filter head = {(high + band * k / 0.7072 + k * k) / a0, 2 * (k * k - high) / a0,
                   (high - band * k / 0.7072 + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / 0.7072 + k * k) / a0};
    k = std::tan(M_PI * 38.135 / rate), a0 = 1 + k / 0.5003 + k * k;
    Filter low = {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / 0.5003 + k * k) / a0};
    Filter filters[2][2] = {{head, low}, {head, low}};

    std::size_t slice = std::size_t(rate) / 40;
    std::vector<double> slices(sound.size() / slice + 4), powers;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        double left = filters[0][1](filters[0][0](sound[i].left)), right = filters[1][1](filters[1][0](sound[i].right));
        slices[i / slice] += (left * left + right * right) / double(4 * slice);
    }
    for (std::size_t i = 3; i < slices.size(); ++i)
        powers.push_back(slices[i - 3] + slices[i - 2] + slices[i - 1] + slices[i]);
    double loud = *std::max_element(powers.begin(), powers.end()) / 4, sum = 0, count = 0;
    for (double power : powers)
        if (power >= loud) sum += power, ++count;
    return 10 * std::log10(sum / count + 1e-12);
}
