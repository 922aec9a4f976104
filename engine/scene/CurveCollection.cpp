/*
 * Reads a whole collection from front to back and appends the wanted curves to a list. Magic
 * number and version select one of three layouts: a plain list, a list with a common coding, or
 * nested folders. All of them end in _readCurve, which decodes with mCoding, so flags and ranges
 * must be set before the first curve. Curves read before an error stay in the list, so the caller
 * has to discard it when the result is false.
 */
#include "engine/scene/CurveCollection.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/scene/CurveCoding.h"

#include <map>

namespace Tessaro {

namespace {

constexpr std::uint32_t kPlainMagic = 0xC081EC54;
constexpr std::uint32_t kCodedMagic = 0xC081EC55;
// Limits the recursion of _readFolder, which would otherwise go as deep as the data says.
constexpr int kDeepestFolder = 64;

class CollectionReader {
public:
    CollectionReader(std::string_view bytes, const std::set<std::string>& folders, NamedCurves& curves)
        : mReader(bytes), mFolders(folders), mCurves(curves) {}

    bool read() {
        std::uint32_t magic = mReader.readUInt32();
        if (magic == kPlainMagic)
            return _readPlain() && mReader.eob();
        if (magic != kCodedMagic)
            return false;
        std::uint32_t version = mReader.readUInt32();
        if (version != 2 && version != 3)
            return false;
        // The number of curves in version 2. In version 3, it is unused, since each folder has its own count.
        std::uint32_t count = mReader.readUInt32();
        mCoding.flags = mReader.readUInt32();
        if (version == 3)
            mReader.skip(4);
        if (!_readRanges())
            return false;
        return (version == 3 ? _readFolder("", 0) : _readCurves(count, "", true)) && mReader.eob();
    }

private:
    bool _readPlain() {
        // If the count is too high, the loop ends at the first curve that can't be read.
        for (std::uint32_t left = mReader.readUInt32(); left; --left) {
            std::string name = mReader.readString();
            int type = int(mReader.readUInt32());
            if (!_readCurve(name, type, true))
                return false;
        }
        return bool(mReader);
    }

    bool _readRanges() {
        auto range = [this] {
            float low = mReader.readFloat();
            return CurveCoding::Range{low, mReader.readFloat()};
        };
        // With this flag, there is a table of ranges by id, from which each curve later chooses
        // one for its values. Otherwise, one range for values and then one for positions hold for
        // all curves.
        if (mCoding.flags & CurveCoding::kPositionAndValue) {
            for (std::uint32_t left = mReader.readUInt32(); left && mReader; --left) {
                int id = mReader.read<std::uint8_t>();
                if (!mRanges.emplace(id, range()).second) {
                    Logger::printf("Tessaro", Logger::Error,
                                   "ERROR: Two compression records have the same id: [%d]\n", id);
                    return false;
                }
            }
            mCoding.positions = mRanges[3];
        } else if (mCoding.flags != CurveCoding::kRaw) {
            mCoding.values = range();
            mCoding.positions = range();
        }
        return bool(mReader);
    }

    bool _readFolder(const std::string& above, int depth) {
        // The size counts from here and includes the name and the numbers after it: a folder at
        // 100 with size 60 ends at 160.
        const std::size_t start = mReader.offset();
        std::string name = mReader.readString();
        std::uint32_t size = mReader.readUInt32();
        std::uint32_t curves = mReader.readUInt32();
        std::uint32_t folders = mReader.readUInt32();
        if (!mReader || depth > kDeepestFolder)
            return false;
        // A folder without curves of its own is entered whatever its name is, because wanted
        // folders may lie in it.
        if (curves && !_wanted(name)) {
            mReader.seek(start + size);   // skips the folder with everything in it
            // A size of 0 would lead back to this folder's name, and it would be read again as the
            // next folder.
            return mReader && size > 0;
        }
        std::string path = above + name + "/";
        if (!_readCurves(curves, path, false))
            return false;
        for (; folders; --folders)
            if (!_readFolder(path, depth + 1))
                return false;
        return true;
    }

    bool _readCurves(std::uint32_t count, const std::string& path, bool filter) {
        for (; count; --count) {
            std::string name = path + mReader.readString();
            int type = mReader.read<std::int8_t>();
            int range = mReader.read<std::uint8_t>();
            if (mCoding.flags & CurveCoding::kPositionAndValue) {
                if (range < 1 || range > 3)
                    return false;
                // Curves count the ranges from 1, the table from 0, so 2 selects id 1. The choice
                // stays in mCoding until the next curve replaces it.
                mCoding.values = mRanges[range - 1];
            }
            if (!_readCurve(name, type, filter))
                return false;
        }
        return true;
    }

    bool _readCurve(const std::string& name, int type, bool filter) {
        // No size is stored for a single curve, so an unwanted one must be decoded as well to find
        // the start of the next.
        SharedPtr<Curve> curve = mCoding.read(mReader, type);
        if (!curve)
            return false;
        if (!filter || _wanted(StringHelper::basename(StringHelper::dirname(name))))
            mCurves.emplace_back(name, std::move(curve));
        return true;
    }

    bool _wanted(const std::string& folder) const { return mFolders.empty() || mFolders.count(folder); }

    BinaryReader mReader;
    const std::set<std::string>& mFolders;
    NamedCurves& mCurves;
    CurveCoding mCoding;
    std::map<int, CurveCoding::Range> mRanges;   // range 3 is for positions
};

}

bool readCurveCollection(std::string_view bytes, const std::set<std::string>& folders, NamedCurves& curves) {
    return CollectionReader(bytes, folders, curves).read();
}

}
