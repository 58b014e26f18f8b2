/*
 * Activates one random entry of the choices, if there are any.
 */
#include "EnableRandomChild.h"

#include "base/RandomNumberProvider.h"

void EnableRandomChild::Created() {
    if (!choices.empty()) choices[std::size_t(RandomNumberProvider().Next(int(choices.size())))]->SetActive(true);
}
