/*
 * Declares the one call that registers the shop's types and models.
 */
#pragma once

void RegisterShop(Types& types);
