/*
 * Lets a medallion join the home page's order: it asks a provider among its parents for the
 * controller and hands itself over.
 */
#pragma once
#include "base/Base.h"

class MedallionHUDPositioning;

// Keeps the home page's medallions in their columns.
class IMedallionController : public Tracked {
public:
    virtual void AddAndUpdateMedallionOrder(MedallionHUDPositioning& positioning) = 0;
    virtual void UpdateMedallionOrder() = 0;
};

class IMedallionControllerProvider {
public:
    virtual ~IMedallionControllerProvider() = default;
    virtual IMedallionController& GetHomeTabMedallionController() = 0;
};
