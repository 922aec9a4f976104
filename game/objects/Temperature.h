#pragma once

#include <string>

namespace Fluvo {

// How warm the fluid of a spout is, or the fluid that a duck wants.
enum class Temperature { Normal, Hot, Cold, Any };

Temperature parseTemperature(const std::string& word, Temperature otherwise);
float degreesOf(Temperature temperature);   // of a drop

}
