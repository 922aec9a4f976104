#pragma once

#include <cstdint>
#include <string>

// The machine and its owner's choices.
namespace Host::Device {

std::uint64_t freeMemoryBytes();
std::uint64_t residentMemoryBytes();   // of this process
void keepFreedMemory();                // for the next picture: loading is quicker; call it first of all
void giveBackMemory();                 // what was kept, once it has become too much
std::string language();                // two letters, "en"
std::string country();                 // two letters, "DE"; empty when the player chose none
std::string userName();
std::string systemVersion();         // of the kernel
std::string machine();               // "x86_64"
std::string ipAddress();             // in the home's own network; empty without one
std::string newIdentifier();         // 32 hexadecimal digits, never the same twice
std::string identifierForVendor();   // a UUID: always the same for this player of this game

enum class Network { None, Fast, Metered };
Network network();

}
