// x.packages becomes x.html, with the licences of everything that the game links and ships. They come from
// the packages that are installed on this machine. Each line is a package, followed by what it is for. A
// library has its licence in its -dev package, too, whose name is the same in every release.

#include "content/baker/Rules.h"

#include <sstream>
#include <stdexcept>

namespace Baker {

namespace {

std::string escaped(const std::string& text) {
    std::string result;
    for (char letter : text)
        result += letter == '&'   ? "&amp;"
                  : letter == '<' ? "&lt;"
                  : letter == '>' ? "&gt;"
                                  : std::string(1, letter);
    return result;
}

}

void bakeLicences(const Source& source, std::vector<Task>& tasks) {
    std::string page = "<!DOCTYPE html>\n<html lang=\"en\">\n<meta charset=\"utf-8\">\n"
                       "<meta name=\"viewport\" content=\"width=device-width\">\n"
                       "<link rel=\"stylesheet\" href=\"page.css\">\n<title>Puddlefind: Licences</title>\n"
                       "<h1>Licences</h1>\n<p>Puddlefind stands on the work of others. Thank you!</p>\n";
    std::istringstream lines(source.bytes);
    for (std::string package, use; lines >> package && std::getline(lines >> std::ws, use);) {
        const std::string licence = readFile("/usr/share/doc/" + package + "/copyright");
        if (licence.empty())
            throw std::runtime_error(source.path + ": no licence of " + package + " is installed");
        const std::string name = package.substr(0, package.rfind("-dev"));
        page += "<details><summary>" + escaped(name + ": " + use) + "</summary>\n<pre>" + escaped(licence) +
                "</pre></details>\n";
    }
    const std::string path = source.pathWithout(".packages") + ".html";
    tasks.push_back({source.path, page + "</html>\n", [path, page] {
                         return std::vector<File>{{path, page + "</html>\n"}};
                     }});
}

}
