#pragma once

#include "server/Call.h"

namespace Server {

// The chronicle that everybody may play without having bought it. Each week it is another one, for five days.
struct ChronicleHighlight {
    const Shared::ChronicleDataModel* Chronicle = nullptr;  // null when there are none at all
    Engine::DateTime From, To;
    bool IsOn(Engine::DateTime now) const { return Chronicle && From <= now && now < To; }
};
ChronicleHighlight HighlightOf(const Tables& tables, Engine::DateTime now);

}  // namespace Server
