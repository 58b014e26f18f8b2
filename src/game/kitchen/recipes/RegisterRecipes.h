#pragma once

void RegisterRecipes(Types& types);  // with the partners' products, which the book shows, too
