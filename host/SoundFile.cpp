/*
 * Decodes a sound file that is held in memory, using libsndfile. The constructor opens the bytes
 * through callbacks that act like a file, and read() then moves on through the sound until
 * rewind() goes back to its start. A sound that can't be used has zero channels, and the other
 * methods rely on that.
 */
#include "host/SoundFile.h"

#include <algorithm>
#include <cstring>
#include <sndfile.h>

namespace Host {

// libsndfile keeps this object's address for its callbacks, so it lives on the heap and stays
// there until the handle is closed.
struct SoundFile::Decoder {
    std::string bytes;
    sf_count_t place = 0;
    SF_INFO info{};
    SNDFILE* handle = nullptr;
};

SoundFile::SoundFile(std::string bytes) : mDecoder(std::make_unique<Decoder>()) {
    mDecoder->bytes = std::move(bytes);
    static SF_VIRTUAL_IO sFromMemory = {
        [](void* user) { return sf_count_t(static_cast<Decoder*>(user)->bytes.size()); },
        [](sf_count_t offset, int from, void* user) {
            auto& decoder = *static_cast<Decoder*>(user);
            const auto size = sf_count_t(decoder.bytes.size());
            const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? decoder.place : size;
            // Places outside the bytes are moved to the nearest end, so the read callback never
            // starts beyond them.
            return decoder.place = std::clamp(start + offset, sf_count_t(0), size);
        },
        [](void* target, sf_count_t count, void* user) {
            auto& decoder = *static_cast<Decoder*>(user);
            // With 10 bytes, place 8 and a request for 4, this gives 2; at the end it gives 0.
            count = std::clamp(sf_count_t(decoder.bytes.size()) - decoder.place, sf_count_t(0), count);
            std::memcpy(target, decoder.bytes.data() + decoder.place, std::size_t(count));
            decoder.place += count;
            return count;
        },
        [](const void*, sf_count_t, void*) { return sf_count_t(0); },
        [](void* user) { return static_cast<Decoder*>(user)->place; }};
    mDecoder->handle = sf_open_virtual(&sFromMemory, SFM_READ, &mDecoder->info, mDecoder.get());
    const SF_INFO& info = mDecoder->info;
    // Clearing the info makes channels() 0, so the object tests as false. The handle may still be
    // open then, and the destructor closes it.
    if (!mDecoder->handle || info.channels > 2 || info.samplerate <= 0 || info.frames <= 0)
        mDecoder->info = {};
}

SoundFile::~SoundFile() {
    if (mDecoder->handle)
        sf_close(mDecoder->handle);
}

int SoundFile::channels() const { return mDecoder->info.channels; }
int SoundFile::rate() const { return mDecoder->info.samplerate; }
float SoundFile::seconds() const { return *this ? float(mDecoder->info.frames) / float(rate()) : 0; }

std::vector<std::int16_t> SoundFile::read(int frames) {
    std::vector<std::int16_t> samples;
    if (*this && frames > 0) {
        // A frame has one sample per channel: 100 stereo frames need room for 200 samples.
        samples.resize(std::size_t(frames) * std::size_t(channels()));
        const sf_count_t count = sf_readf_short(mDecoder->handle, samples.data(), frames);
        samples.resize(std::size_t(std::max(count, sf_count_t(0))) * std::size_t(channels()));
    }
    return samples;
}

// The header may announce more than the file holds, so this reads until nothing is left.
std::vector<std::int16_t> SoundFile::readAll() {
    std::vector<std::int16_t> all;
    // An empty piece means the end, or a sound that can't be read, so the loop also stops for
    // those.
    for (std::vector<std::int16_t> piece; !(piece = read(1 << 16)).empty();)
        all.insert(all.end(), piece.begin(), piece.end());
    return all;
}

void SoundFile::rewind() {
    if (mDecoder->handle)
        sf_seek(mDecoder->handle, 0, SEEK_SET);
}

}
