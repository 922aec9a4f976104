#include "engine/data/DamagedDatabase.h"

#include "engine/files/FileHelper.h"

#include <cstdint>
#include <map>
#include <string_view>

namespace Tessaro {

namespace {

using Bytes = std::string_view;
using Row = std::vector<std::string>;

constexpr std::size_t kPageSize = 4096;   // the same in all databases that the game creates

std::uint64_t numberAt(Bytes bytes, std::size_t place, int size) {
    std::uint64_t number = 0;
    for (int i = 0; i < size; ++i)
        number = number << 8 | std::uint8_t(place + i < bytes.size() ? bytes[place + i] : 0);
    return number;
}

// Removes a number from the front of `bytes`. Each byte holds seven of its bits; the highest bit is set if
// more bytes follow.
std::uint64_t takeNumber(Bytes& bytes) {
    std::uint64_t number = 0;
    for (int i = 0; i < 9 && !bytes.empty(); ++i) {
        const auto byte = std::uint8_t(bytes[0]);
        bytes.remove_prefix(1);
        number = number << 7 | (byte & 0x7F);
        if (byte < 0x80)
            break;
    }
    return number;
}

// A row consists of the types of its values, followed by the values. Returns nothing if one of them isn't a
// text.
Row readRow(Bytes cell) {
    constexpr std::uint64_t kEmptyText = 13;   // each byte of the text adds 2 to its type
    const std::uint64_t size = takeNumber(cell);
    if (size == 0 || size > cell.size())
        return {};
    cell = cell.substr(0, size);
    Bytes types = cell;
    const std::uint64_t sizeOfTypes = takeNumber(types);
    if (sizeOfTypes > size || cell.size() - types.size() > sizeOfTypes)
        return {};
    types = types.substr(0, sizeOfTypes - (cell.size() - types.size()));
    Bytes values = cell.substr(sizeOfTypes);
    Row row;
    while (!types.empty()) {
        const std::uint64_t type = takeNumber(types);
        const std::uint64_t length = (type - kEmptyText) / 2;
        if (type < kEmptyText || type % 2 == 0 || length > values.size())
            return {};
        row.emplace_back(values.substr(0, length));
        values.remove_prefix(length);
    }
    return values.empty() ? row : Row{};
}

void readPage(Bytes page, std::vector<Row>& rows) {
    constexpr std::uint64_t kInner = 2, kLeaf = 10;
    const std::uint64_t kind = numberAt(page, 0, 1);
    if (kind != kInner && kind != kLeaf)
        return;
    const std::size_t cells = kind == kInner ? 12 : 8;   // start of the list of the cells' positions
    const std::size_t link = kind == kInner ? 4 : 0;     // size of the page number before each row
    const std::uint64_t count = numberAt(page, 3, 2);
    for (std::size_t i = 0; i < count && cells + 2 * i + 2 <= page.size(); ++i) {
        const std::size_t place = numberAt(page, cells + 2 * i, 2) + link;
        if (Row row = place < page.size() ? readRow(page.substr(place)) : Row{}; !row.empty())
            rows.push_back(std::move(row));
    }
}

// Replaces pages by their newer versions in the write-ahead log, up to the last finished transaction.
void readLog(Bytes log, std::map<std::uint64_t, Bytes>& pages) {
    constexpr std::size_t kHeader = 32, kFrameHeader = 24, kSalt = 16, kFrameSalt = 8;
    std::map<std::uint64_t, Bytes> begun;
    for (std::size_t frame = kHeader; frame + kFrameHeader + kPageSize <= log.size();
         frame += kFrameHeader + kPageSize) {
        if (numberAt(log, frame + kFrameSalt, 8) != numberAt(log, kSalt, 8))
            break;   // left over from an earlier use of the log
        begun[numberAt(log, frame, 4)] = log.substr(frame + kFrameHeader, kPageSize);
        if (numberAt(log, frame + 4, 4) == 0)
            continue;
        begun.merge(pages);
        pages = std::move(begun);
        begun.clear();
    }
}

}

std::vector<std::vector<std::string>> readDamagedDatabase(const std::string& path) {
    const std::string file = FileHelper::readFile(path).value_or("");
    const std::string log = FileHelper::readFile(path + "-wal").value_or("");
    std::map<std::uint64_t, Bytes> pages;   // by number; page 1 only describes the tables
    for (std::size_t i = 1; (i + 1) * kPageSize <= file.size(); ++i)
        pages[i + 1] = Bytes(file).substr(i * kPageSize, kPageSize);
    readLog(log, pages);
    std::vector<Row> rows;
    for (const auto& [number, page] : pages)
        readPage(page, rows);
    return rows;
}

}
