#pragma once

#include <string>

#include "engine/base/Thing.h"
#include "engine/objects/Routine.h"

class Animator;
class TweenAlpha;

/// Plays how an attempt on a rune has turned out, and lasts as long as that. `sound` may be empty.
Routine PresentRunePower(Ref<Animator> animator, bool isSuccess, std::string sound);

/// A cover that lies over a page when it is shown, and fades.
void FadeOutBlind(TweenAlpha* blind);
