#include "host/PanelWebView.h"

#include "host/Folders.h"
#include "host/desktop/Module.h"

namespace Host {

std::unique_ptr<PanelWebView> openPanelWebView(PanelWebView::Listener& listener, int width, int height) {
    using Make = PanelWebView* (*)(PanelWebView::Listener*, int, int, const char* folder);
    static const auto make = reinterpret_cast<Make>(findInModule("panel-webkit.so", "makePanelWebView"));
    const std::string folder = folders().library + "/Panel";
    return std::unique_ptr<PanelWebView>(make ? make(&listener, width, height, folder.c_str()) : nullptr);
}

}
