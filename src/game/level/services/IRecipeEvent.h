/*
 * Tells by id which dishes an event features, and takes the stars given to one.
 */
#pragma once
#include "base/Base.h"

class IRecipeEvent : public Tracked {
public:
    virtual bool IsActive() const = 0;
    virtual std::string GetLastDishId() const = 0;
    virtual std::string FeaturedDishIdShownOnMainMenu() const = 0;
    virtual void GiveStars(const std::string& dishId, int stars) = 0;
};
