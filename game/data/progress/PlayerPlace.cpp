/*
 * Holds the single PlayerPlace, created on first use and shared by reference.
 */
#include "game/data/progress/PlayerPlace.h"

namespace Fluvo::GameSettings {

PlayerPlace& playerPlace() {
    static PlayerPlace sPlace;
    return sPlace;
}

}
