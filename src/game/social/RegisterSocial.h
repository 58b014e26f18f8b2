/*
 * Declares the one call that registers the social types and models; Types must be declared
 * beforehand.
 */
#pragma once

void RegisterSocial(Types& types);
