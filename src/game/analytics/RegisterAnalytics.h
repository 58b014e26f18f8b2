/*
 * Declares the call that makes the analytics settings models known.
 */
#pragma once

void RegisterAnalytics();
