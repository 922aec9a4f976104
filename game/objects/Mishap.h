#pragma once

namespace Fluvo {

// How a duck is lost.
enum class Mishap { WrongFluid, TooCold, TooHot, Explosion };

}
