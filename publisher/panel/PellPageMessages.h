#pragma once

#include <string>

class PellWebViewManager;

// The messages that the publisher's page may send, and what the library does with them.
struct PellPageMessages {
    static void hear(PellWebViewManager& panel, const std::string& name, const std::string& value);

private:
    static void _loadInfo(PellWebViewManager& panel, const std::string& value);
    static void _logout(PellWebViewManager& panel);
};
