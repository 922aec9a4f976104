#pragma once

#include "engine/core/Random.h"
#include "game/world/World.h"
#include "host/Picture.h"
#include "tests/TestCanvas.h"
#include "tests/scene/GameFiles.h"

#include <map>
#include <string>

// A small level made of rectangles, and things with the simplest of shapes, as the files that a world reads.
struct PaintedLevel {
    PaintedLevel(int columns, int rows) : picture{columns, rows, {}} {
        static const bool sMounted = [] {
            TestCanvas::window();   // things have textures
            Tessaro::FileManager::getInstancePtr()->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content",
                                                                      90);
            return true;
        }();
        (void)sMounted;
        picture.pixels.resize(std::size_t(columns) * std::size_t(rows) * 4);
        paint(0, 0, columns, rows, '#');
        start.soil = "/scene/level.png";
        start.hasPresentation = false;   // ducks are there from the start
    }

    // '.' air, '#' dirt, 'R' rock, 'X' where the friend lives; w s p o m are seeds of the fluids.
    void paint(int column, int row, int width, int height, char what) {
        static const std::map<char, std::uint32_t> kColours = {
            {'.', 0xffffff}, {'#', 0x705b31}, {'R', 0x474747}, {'X', 0xffea00}, {'w', 0x2b21fe},
            {'s', 0x00038f}, {'p', 0x8b1987}, {'o', 0xbe652f}, {'m', 0x3f321b}};
        const std::uint32_t colour = kColours.at(what);
        for (int y = row; y < row + height; ++y)
            for (int x = column; x < column + width; ++x) {
                std::uint8_t* pixel = &picture.pixels[std::size_t(y * picture.width + x) * 4];
                for (int i = 0; i < 3; ++i)
                    pixel[i] = std::uint8_t(colour >> (16 - 8 * i));
                pixel[3] = 255;
            }
    }

    // `properties` as in "Type=star AllowedFluid=water".
    void put(const std::string& name, int column, int row, const std::string& properties) {
        things += "<Object name='" + name + "'><GridLocation value='" + std::to_string(column) + "," +
                  std::to_string(row) + "'/><Properties>";
        std::istringstream words(properties);
        for (std::string word; words >> word;) {
            const std::size_t equals = word.find('=');
            things +=
                "<Property name='" + word.substr(0, equals) + "' value='" + word.substr(equals + 1) + "'/>";
        }
        things += "</Properties></Object>";
    }

    std::unique_ptr<Fluvo::World> load(Fluvo::WorldListener* listener = nullptr) {
        Tessaro::gameFile("level.xml", "<Objects>" + things + "</Objects>");
        EXPECT_TRUE(picture.savePng(Tessaro::gameFolder() + "/scene/level.png"));
        Tessaro::Chance::level().seed(7);
        return std::make_unique<Fluvo::World>(start, listener);
    }

    Host::Picture picture;
    std::string things;
    Fluvo::LevelStart start;
};

// As the gameplay screen does it, without a picture.
inline void play(Fluvo::World& world, float seconds) {
    float due = 0;
    for (int frame = 0; frame < int(seconds * 60 + 0.5f); ++frame) {
        world.preUpdate();
        for (due += 1.5f / 60; due >= Fluvo::World::kStep; due -= Fluvo::World::kStep)
            world.update(Fluvo::World::kStep);
        world.postUpdate(1 / 60.0f);
    }
}

inline void stroke(Fluvo::World& world, Tessaro::Vector2 from, Tessaro::Vector2 to, float seconds) {
    world.queueTouchDown(0, from);
    const int frames = int(seconds * 60);
    for (int i = 0; i < frames; ++i) {
        world.queueTouchMoved(0, lerp(from, to, float(i + 1) / float(frames)),
                              lerp(from, to, float(i) / float(frames)));
        play(world, 1 / 60.0f);
    }
    world.queueTouchUp(0, to);
    play(world, 1 / 60.0f);
}
