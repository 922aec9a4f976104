/*
 * Makes a drawing self-contained by copying the drawings that it refers to into its own <defs>,
 * and by turning the references into local ones.
 */
#include "content/baker/Neighbours.h"

#include <regex>
#include <set>
#include <stdexcept>

namespace Baker {

std::string withNeighbours(const Source& source) {
    static const std::regex kReference("href=\"([^\"#:]+)#");
    std::string drawing = source.bytes;
    std::set<std::string> seen;
    for (std::smatch match; std::regex_search(drawing, match, kReference);) {
        const std::string name = match[1];
        // "ducks.svg#tuft" becomes "#tuft", which the pattern no longer matches, so the loop moves
        // on. References inside an added drawing are found by the next searches.
        drawing.replace(std::size_t(match.position(1)), name.size(), "");
        // Each drawing is added only once, so drawings that refer to each other don't loop
        // forever.
        if (!seen.insert(name).second)
            continue;
        // The other drawing is added as a whole, because the element may use other elements of that drawing.
        const std::string other = source.neighbour(name);
        const std::size_t first = other.find('>', other.find("<svg")) + 1, last = other.rfind("</svg>");
        if (last == std::string::npos)
            throw std::runtime_error("there is no drawing " + name);
        drawing.insert(drawing.find('>', drawing.find("<svg")) + 1,
                       "<defs>" + other.substr(first, last - first) + "</defs>");
    }
    return drawing;
}

}
