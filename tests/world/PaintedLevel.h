/*
 * Gathers a small level as soil pixels and object text, writes both as files and makes a World
 * from them. Painting, putting and changes to start have to come before load(), which writes what
 * is there at that moment; calling it again gives another World of the same level. play() and
 * stroke() then move a World through time and feed it touches.
 */
#pragma once

#include "engine/core/Random.h"
#include "game/ground/Ground.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelChallenges.h"
#include "host/Picture.h"
#include "tests/TestCanvas.h"
#include "tests/ground/SoilLetters.h"
#include "tests/scene/GameFiles.h"

#include <algorithm>
#include <string>

// A small level of rectangles and simple things, written as files that a World can read.
struct PaintedLevel {
    PaintedLevel(int columns, int rows) : picture{columns, rows, {}} {
        TestCanvas::window();   // things have textures
        auto* files = Tessaro::FileManager::getInstancePtr();
        if (!files->fileExists("/Fluvo/Objects/star.hs"))
            files->addFileSystemRoot(SOURCE_FOLDER "/build/bundle/Content", 90);
        picture.pixels.resize(std::size_t(columns) * std::size_t(rows) * 4);
        paint(0, 0, columns, rows, 'd');
        start.soil = "/scene/level.png";
        start.hasPresentation = false;   // ducks are there from the start
    }

    // Nothing is clipped, so the rectangle must lie within the picture: with 40 columns, column 40
    // of row 0 would be column 0 of row 1. Later rectangles cover earlier ones.
    void paint(int column, int row, int width, int height, char letter) {
        const auto colour = colourOfSoil(letter);
        for (int y = row; y < row + height; ++y)
            for (int x = column; x < column + width; ++x)
                std::copy(colour.begin(), colour.end(),
                          &picture.pixels[std::size_t(y * picture.width + x) * 4]);
    }

    // `properties` as in "Type=star AllowedFluid=water".
    void put(const std::string& name, int column, int row, const std::string& properties) {
        things += "<Object name='" + name + "'><GridLocation value='" + std::to_string(column) + "," +
                  std::to_string(row) + "'/><Properties>";
        // Splits at white space, then at the first '=', so values can't contain spaces.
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
        // The same seed at each load makes runs comparable. Chance::show() isn't seeded here;
        // tests that compare pictures do that themselves.
        Tessaro::Chance::level().seed(7);
        return std::make_unique<Fluvo::World>(start, listener);
    }

    Host::Picture picture;
    std::string things;
    Fluvo::LevelStart start;
};

// Plays a level like the gameplay screen, without drawing.
inline void play(Fluvo::World& world, float seconds) {
    // Each frame of 1/60 s adds 1.5/60 s, so the level runs half as fast again as the clock. The
    // rest in `due` is dropped when the call ends, so many short calls can make fewer steps than a
    // long one.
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
    // The lift is only queued, so one more frame is played for it.
    world.queueTouchUp(0, to);
    play(world, 1 / 60.0f);
}
