// Every test begins like a newly started program, without anything from earlier tests. Tests log only
// warnings and errors.

#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActorManager.h"
#include "engine/scene/SpriteManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "host/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

struct FreshStart : testing::EmptyTestEventListener {
    // Each suite reads pictures from its own folders, so those of the last suite are removed.
    void OnTestSuiteStart(const testing::TestSuite&) override {
        Tessaro::SkeletonActorManager::getInstancePtr()->unloadAll();
        Tessaro::SpriteManager::getInstancePtr()->releaseUnused();
        Tessaro::TextureManager::getManager()->releaseUnused(true);
        Tessaro::FileManager* files = Tessaro::FileManager::getInstancePtr();
        std::destroy_at(files);
        std::construct_at(files);
    }
    void OnTestStart(const testing::TestInfo&) override {
        Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Warn);
        Tessaro::TextManager::setCurrentLanguage(Tessaro::kEnglish);
        // Sounds and pictures share their random numbers. If a sound manager were left over, its sounds
        // would change the pictures of the next test.
        Tessaro::SoundManager::destroyInstance();
        Host::Clock::resume();
        Fluvo::GameSettings::playerPlace() = {};
        Fluvo::GameSettings::energySystem() = {};
    }
};

// OpenGL draws on one core, because many tests run at once.
const bool sIsReady = (setenv("LP_NUM_THREADS", "0", 0),
                       testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

}
