#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The machine, its memory and the player's system settings.
namespace Host::Device {

std::uint64_t freeMemoryBytes();
std::uint64_t residentMemoryBytes();   // of this process

// Pictures need many megabytes, and it takes long to get memory from the system. So the game keeps what it
// frees.
void keepFreedMemory();   // call it at the start of main()
void expectPictures();    // gets memory ready for many pictures
// Returns free heap memory to the system once the process uses more than `plenty` bytes.
void giveBackMemory(std::uint64_t plenty = 240 << 20);

// What the player prefers, the best one first, such as "en". Chinese is "zh-Hans" or "zh-Hant".
std::vector<std::string> languages();
std::string country();               // two letters, such as "DE"; empty if the system has none
std::string systemVersion();         // of the kernel
std::string machine();               // "x86_64"
std::string ipAddress();             // IPv4 address in the local network; empty if there is none
std::string newIdentifier();         // 32 random hexadecimal digits
std::string identifierForVendor();   // a UUID, created once and kept in the preferences

enum class Network { None, Fast, Metered };
Network network();

}
