#pragma once

#include <cstdint>
#include <string>

// The machine and its owner's choices.
namespace Host::Device {

std::uint64_t freeMemoryBytes();
std::uint64_t residentMemoryBytes();   // of this process

// Pictures come by the megabyte, and the system is slow to give memory.
void keepFreedMemory();                                  // for the next picture; to be called first of all
void expectPictures();                                   // many, soon: memory is made ready for them
void giveBackMemory(std::uint64_t plenty = 240 << 20);   // that was kept, once the process has more bytes

std::string language();              // "en"; Chinese is "zh-Hans" or "zh-Hant"
std::string country();               // two letters, "DE"; empty when the player chose none
std::string systemVersion();         // of the kernel
std::string machine();               // "x86_64"
std::string ipAddress();             // in the home's own network; empty without one
std::string newIdentifier();         // 32 hexadecimal digits, never the same twice
std::string identifierForVendor();   // a UUID: always the same for this player of this game

enum class Network { None, Fast, Metered };
Network network();

}
