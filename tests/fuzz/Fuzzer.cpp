// Feeds broken files to the readers of the game, until you stop it:
//
//     . tools/build.sh; build fuzz fuzzer
//     build/fuzz/fuzzer READER FOLDER -max_total_time=600      FOLDER keeps what it learns
//
// For each fault that it finds, add a small case to the reader's test.

#include "engine/app/PushCommandManager.h"
#include "engine/core/Logger.h"
#include "engine/data/DataTable.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/files/Tweakables.h"
#include "engine/files/Xml.h"
#include "engine/files/ZipArchive.h"
#include "engine/render/BitmapFont.h"
#include "engine/render/TextureAtlas.h"
#include "engine/render/TexturePixels.h"
#include "engine/scene/Curve.h"
#include "engine/scene/CurveCollection.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SpriteFiles.h"
#include "host/SoundFile.h"
#include "host/Window.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <unistd.h>

namespace {

using namespace Tessaro;

constexpr int kDatabase = 5;

// Some readers need a real file.
std::string asFile(std::string_view bytes) {
    // The name is made once per process, so several fuzzers can run side by side. Each call
    // overwrites the same file, so a path from an earlier call then leads to the new bytes.
    static const std::string sPath = "/dev/shm/fuzzer-" + std::to_string(getpid());
    std::FILE* file = std::fopen(sPath.c_str(), "wb");
    std::fwrite(bytes.data(), 1, bytes.size(), file);
    std::fclose(file);
    return sPath;
}

// Goes through the siblings in a loop and through the children by recursion, so the depth of the
// calls follows the nesting of the document.
void walk(const XMLNodeIterator& start) {
    for (XMLNodeIterator node = start; node; ++node) {
        node.getAttributes();
        walk(node.getChildIterator());
    }
}

void readXml(std::string_view bytes) {
    XMLDocument document(bytes.data(), bytes.size(), "a");
    document.getIteratorTo("b").getText();
    walk(document.getRootIterator());
}

void readTexts(std::string_view bytes) {
    // The length picks the language, so both get their turn without spending a byte of the input:
    // 10 bytes are read as French, 11 as English.
    TextManager::readScript(bytes, {bytes.size() % 2 ? kEnglish : kFrench});
    TextManager::getString("a");
    TextManager::clearAllTexts();
}

void readTweakables(std::string_view bytes) {
    float variable = 0;
    Tweakables::readTable(bytes);
    Tweakables::mapFloat("a", &variable, &variable);
    // The address of the variable doubles as the owner of its mapping. The mapping must go before
    // the variable leaves the stack, since Tweakables outlives this call.
    Tweakables::removeMappingsOfOwner(&variable);
}

void readArchive(std::string_view bytes) {
    ZipArchive archive(asFile(bytes));
    for (const char* name : {"a", "b/c"})
        if (archive.hasFile(name))
            archive.readFile(name);
}

void readDatabase(std::string_view bytes) {
    if (!DatabaseManager::openDatabase(asFile(bytes), kDatabase))
        return;
    DataTable table({"Settings", "Name", kDatabase});
    for (DataTableRow* row : table.getRowsBy("Value")) {
        // Writes to each row as well, so a damaged file also has to get through the saving of
        // rows, not only the reading.
        row->getColumn("Value").setValue(7);
        row->save();
    }
    DatabaseManager::closeDatabase(kDatabase);
}

void runScript(std::string_view bytes) {
    // SQLite keeps this database in memory, so a script starts with no tables and leaves no file.
    // The close frees the number for the next input.
    DatabaseManager::openDatabase(":memory:", kDatabase);
    DatabaseManager::runScript(kDatabase, bytes, true);
    DatabaseManager::closeDatabase(kDatabase);
}

void readLink(std::string_view bytes) { PushCommand::parse(std::string(bytes)); }

// The name is a template argument, so each kind of picture becomes a function of its own that fits
// the table of readers.
template <const char* kName> void readPicture(std::string_view bytes) {
    Image image = decodeImage(kName, std::string(bytes));
    // Converts up to 499 by 499 pixels; larger pictures are decoded but not converted, which keeps
    // a single input short.
    if (image && image.width < 500 && image.height < 500)
        toTexturePixels(std::move(image), {.format = PixelFormat::RGBA4444, .alphaClip = 0.5f});
}
constexpr char kWebp[] = "a.webp", kOther[] = "a.png", kRaw[] = "a.tsrtex";

// Some readers need a file that the game can find, and a window for pictures.
std::string asGameFile(std::string_view bytes) {
    // Both statics are set up by the first call only, the window first, and last until the process
    // ends. The comma turns the call into a value that can initialise a static.
    static const auto sWindow = Host::openOffscreen();
    static const bool sMounted = (FileManager::getInstancePtr()->addFileSystemRoot("/dev/shm", 0), true);
    (void)sMounted;
    // The game looks below the root, so /dev/shm/fuzzer-12 becomes /fuzzer-12.
    return asFile(bytes).substr(std::strlen("/dev/shm"));
}

void readFont(std::string_view bytes) {
    BitmapFont font;
    font.loadFont(asGameFile(bytes));
    const std::string_view text = bytes.substr(0, 100);
    font.measureString(text);
    font.fitText(text, {50, 20});
}

void readAtlas(std::string_view bytes) {
    if (const XMLDocument document(bytes.data(), bytes.size(), "ImageList"); document)
        TextureAtlas{document};
}

void readSound(std::string_view bytes) {
    constexpr int kFrames = 100000;
    // With parentheses instead of braces this line would declare a function.
    Host::SoundFile sound{std::string(bytes)};
    sound.read(kFrames);
    sound.rewind();
    sound.read(kFrames);
}

void readCurves(std::string_view bytes) {
    NamedCurves curves;
    readCurveCollection(bytes, {}, curves);
    for (const auto& [name, curve] : curves)
        curve->evaluate(0.5f);
}

void readSpriteFile(std::string_view bytes) {
    // Called only for the window and the file root; the sprite itself comes from the bytes in
    // memory.
    asGameFile({});
    SpriteDescription sprite;
    readSprite(bytes, sprite);
}

void readSprites(std::string_view bytes) {
    asGameFile({});
    std::vector<std::pair<std::string, SpriteDescription>> sprites;
    readSpriteCollection(bytes, sprites);
}

void readSkeleton(std::string_view bytes) {
    if (const auto skeleton = Skeleton::load(asGameFile(bytes)))
        skeleton->update(0.1f);
}

void readAnimations(std::string_view bytes) {
    Skeleton skeleton;
    skeleton.getAnimations().loadAnimations(asGameFile(bytes));
    skeleton.update(0.1f);
}

struct Reader {
    const char* name;
    void (*read)(std::string_view bytes);
};
const Reader kReaders[] = {
    {"xml", readXml},
    {"texts", readTexts},
    {"tweakables", readTweakables},
    {"archive", readArchive},
    {"database", readDatabase},
    {"script", runScript},
    {"link", readLink},
    {"webp", readPicture<kWebp>},
    {"picture", readPicture<kOther>},   // PNG, JPEG, BMP or TGA, whatever its name says
    {"raw", readPicture<kRaw>},
    {"font", readFont},
    {"atlas", readAtlas},
    {"sound", readSound},
    {"curves", readCurves},
    {"sprite", readSpriteFile},
    {"sprites", readSprites},
    {"skeleton", readSkeleton},
    {"animations", readAnimations},
};

void (*sRead)(std::string_view bytes) = nullptr;

}

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
    Logger::setMinimumSeverity(Logger::Fatal + 1);
    for (const Reader& reader : kReaders)
        if (*count > 1 && std::strcmp((*arguments)[1], reader.name) == 0)
            sRead = reader.read;
    if (!sRead) {
        for (const Reader& reader : kReaders)
            std::fprintf(stderr, "fuzzer %s FOLDER\n", reader.name);
        std::exit(2);
    }
    (*arguments)[1] = (*arguments)[0];   // the rest is for the fuzzer itself
    // Drops the reader's name: {fuzzer, xml, FOLDER} with a count of 3 becomes {fuzzer, FOLDER}
    // with a count of 2.
    ++*arguments;
    --*count;
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* bytes, std::size_t size) {
    // The bytes need not end with a zero, so their size travels with them.
    sRead({reinterpret_cast<const char*>(bytes), size});
    return 0;
}
