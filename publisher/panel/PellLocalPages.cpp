/*
 * Writes a built-in web page into the cache folder and returns its file address. Each call writes
 * the page again, so the folder may be emptied between calls.
 */
#include "publisher/panel/PellLocalPages.h"

#include "host/Folders.h"

#include <filesystem>
#include <fstream>
#include <system_error>

namespace PellLocalPages {
namespace {

constexpr const char* kBlank = "<!doctype html><body style='background: #e5e5e5'></body>";

// The page that says that there is no connection. Its query, "?dest=" and a web address, is where "Try again"
// leads.
constexpr const char* kError = R"(<!doctype html>
<meta name="viewport" content="width=device-width">
<style>
    body { background: #e5e5e5; color: #333; font: 18px sans-serif; text-align: center; padding-top: 25vh }
    a { display: inline-block; margin: 1em; padding: .7em 1.5em; border-radius: .5em; background: #a60000; color: white;
        text-decoration: none }
</style>
<p>No connection.</p>
<a id="again" href="#">Try again</a>
<script>
    var way = decodeURIComponent(location.search.replace("?dest=", ""));
    if (/^https?:/.test(way)) document.getElementById("again").href = way;
</script>
)";

}

std::string write(const std::string& name) {
    const std::string folder = Host::folders().caches + "/PelloriaSDK.bundle",
                      path = folder + "/" + name + ".html";
    // With an error code, a folder that can't be made throws no exception, and the address is
    // returned all the same.
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // Any name but "blank" gets the error page. The temporary stream closes at the end of this
    // statement, before the address is returned.
    std::ofstream(path) << (name == "blank" ? kBlank : kError);
    return "file://" + path;
}

}
