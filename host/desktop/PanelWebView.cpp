#include "host/PanelWebView.h"

#include "host/Folders.h"
#include "host/desktop/Module.h"

#include <filesystem>
#include <system_error>

namespace Host {

std::unique_ptr<PanelWebView> openPanelWebView(PanelWebView::Listener& listener, int width, int height) {
    using Make = PanelWebView* (*)(PanelWebView::Listener*, int, int, const char* folder);
    static const auto make = reinterpret_cast<Make>(findInModule("panel-webkit.so", "makePanelWebView"));
    if (!make)
        return nullptr;
    // The page's cookies log the player in, so no other user of the machine may read them.
    const std::string folder = folders().library + "/Panel";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    return std::unique_ptr<PanelWebView>(make(&listener, width, height, folder.c_str()));
}

}
