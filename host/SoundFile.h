#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Host {

// Decodes a sound piece by piece, from the contents of its file.
class SoundFile {
public:
    explicit SoundFile(std::string bytes);
    ~SoundFile();

    explicit operator bool() const { return channels() > 0; }   // false if it can't be read
    int channels() const;                                       // 1 or 2
    int rate() const;                                           // frames per second
    float seconds() const;

    // The next frames, with channels() samples each; fewer at the end.
    std::vector<std::int16_t> read(int frames);
    std::vector<std::int16_t> readAll();
    void rewind();

private:
    struct Decoder;
    std::unique_ptr<Decoder> mDecoder;
};

}
