#pragma once

#include <string>

// The library's own pages: an empty one, and one that says that there is no connection.
namespace PellLocalPages {

std::string write(const std::string& name);   // `name` is "blank" or "error"; returns the page's address

}
