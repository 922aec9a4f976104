#pragma once

#include <string>

// The two pages that the library brings along: one shows nothing, the other that the publisher can't be
// reached.
namespace PellLocalPages {

std::string write(const std::string& name);   // "blank" or "error"; its address

}
