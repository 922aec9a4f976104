#pragma once

namespace Fluvo {

// The kinds of objects in a level. The numbers are used in messages.
enum class ObjectType {
    Plain = 0,
    Collectible = 1,
    Spout = 5,
    Duck = 6,
    Switch = 7,
    Pipe = 8,
    Toadstool = 9,
    IcyHot = 10,
    IcyHotPoison = 11,
    IcyHotOoze = 12,
    Algae = 13,
    Fan = 14,
    Bomb = 15,
    SoftBody = 16,
    Balloon = 17,
    MapPath = 18,
    Details = 19
};

}
