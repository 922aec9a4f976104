// Sounds become FLAC files if sounds.xml, which is beside their recipes, names them with this ending:
// "press.flac". This halves their size without loss. The others stay WAV files: sounds that the code names,
// and long loops that must load quickly.

#include "content/baker/Rules.h"

#include <algorithm>
#include <cstring>
#include <sndfile.h>
#include <stdexcept>

namespace Baker {

namespace {

// A file in memory for libsndfile, which reads and writes it through the functions in sInMemory.
// `place` is the current position.
struct Memory {
    std::string bytes;
    std::size_t place = 0;
};

sf_count_t seek(sf_count_t offset, int from, void* user) {
    Memory& memory = *static_cast<Memory*>(user);
    const std::size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? memory.place : memory.bytes.size();
    // A negative offset wraps around when it is converted, and the sum wraps back: from place 100,
    // an offset of -20 leads to 80.
    return sf_count_t(memory.place = start + std::size_t(offset));
}

sf_count_t write(const void* bytes, sf_count_t count, void* user) {
    Memory& memory = *static_cast<Memory*>(user);
    const std::size_t end = memory.place + std::size_t(count);
    // Grows the file only if the write goes past its end. After a seek back, bytes in the middle
    // are replaced and the rest stays.
    memory.bytes.resize(std::max(memory.bytes.size(), end));
    std::memcpy(&memory.bytes[memory.place], bytes, std::size_t(count));
    memory.place = end;
    return count;
}

SF_VIRTUAL_IO sInMemory = {
    [](void* user) { return sf_count_t(static_cast<Memory*>(user)->bytes.size()); }, seek,
    [](void* target, sf_count_t count, void* user) {
        Memory& memory = *static_cast<Memory*>(user);
        // If the place is beyond the end, this is 0 instead of a huge number, and nothing is read.
        const std::size_t there = memory.bytes.size() - std::min(memory.place, memory.bytes.size());
        const std::size_t read = std::min(std::size_t(count), there);
        std::memcpy(target, memory.bytes.data() + memory.place, read);
        memory.place += read;
        return sf_count_t(read);
    },
    write, [](void* user) { return sf_count_t(static_cast<Memory*>(user)->place); }};

std::string pack(const std::string& wav) {
    Memory from{wav}, to;
    SF_INFO info{};
    SNDFILE* source = sf_open_virtual(&sInMemory, SFM_READ, &info, &from);
    // A frame has one sample for each channel, so 1000 frames in stereo need 2000 samples.
    std::vector<short> samples(std::size_t(info.frames * info.channels));
    const sf_count_t count = source ? sf_read_short(source, samples.data(), sf_count_t(samples.size())) : 0;
    sf_close(source);
    // The sample rate and the channels stay as they were read from the WAV.
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    SNDFILE* target = count > 0 ? sf_open_virtual(&sInMemory, SFM_WRITE, &info, &to) : nullptr;
    if (!target)
        throw std::runtime_error("the sound can't be packed");
    // libsndfile takes a level from 0 to 1, where 1 gives the smallest file.
    double most = 1;
    sf_command(target, SFC_SET_COMPRESSION_LEVEL, &most, sizeof most);
    const sf_count_t written = sf_write_short(target, samples.data(), count);
    // Closing writes out what the encoder still holds, so `to` is complete only after this.
    sf_close(target);
    if (written != count)
        throw std::runtime_error("the sound is only packed in part");
    return to.bytes;
}

}

void bakePackedSounds(const Source& source, std::vector<Task>& tasks) {
    const std::string wanted = source.neighbour("sounds.xml");
    // bakeSounds appends its tasks from here on. Earlier ones belong to other sources and stay
    // untouched.
    const std::size_t first = tasks.size();
    bakeSounds(source, tasks);
    for (std::size_t i = first; i < tasks.size(); ++i) {
        // Must be taken before the next line changes the name.
        const std::string path = tasks[i].name + ".flac";
        tasks[i].name = source.path + ", " + tasks[i].name.substr(source.folder().size());
        if (wanted.find("\"/" + path + "\"") == std::string::npos)
            continue;
        // The bytes of the recipe don't show whether the sound is packed, so the ingredients must.
        tasks[i].ingredients += path;
        // The old function is copied into the new one before it is replaced. The new one runs it
        // and packs its first file, and the WAV itself isn't returned.
        tasks[i].bake = [path, bake = tasks[i].bake] {
            return std::vector<File>{{path, pack(bake().at(0).bytes)}};
        };
    }
}

}
