#pragma once

#include <string>

class PellWebViewManager;

// All that the publisher's page may say, and what the library does then.
struct PellPageMessages {
    static void hear(PellWebViewManager& panel, const std::string& name, const std::string& value);

private:
    static void _loadInfo(PellWebViewManager& panel, const std::string& value);
    static void _logout(PellWebViewManager& panel);
};
