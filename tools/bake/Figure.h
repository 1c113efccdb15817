#pragma once

#include "Bake.h"
#include "Pixels.h"

// What all pictures of a hero have in common.

// A painting, stronger in its colours, with a rim of lamplight and a wider glow in the colour, often its
// faction's. It is drawn at twice the painting's size, with room for the light at its sides and above.
constexpr int FigureDensity = 2, FigureMargin = 12;
Pixels LoadFigure(const fs::path& painting, const Pixel& color, const Pixel& light, float strength = 1);
void FadeBelow(Pixels& figure, float share);

// Cut it so that it lies between the ground and the frame of a card, or of the turn order.
void CutToCard(Pixels& picture);
void CutToToken(Pixels& picture);

// Puts a hero into a scene of his own: the illustration, and the faces that go with it.
void AddIllustration(
    Made& made, const HeroArt& hero, const std::string& id, const fs::path& images, const fs::path& folder);
