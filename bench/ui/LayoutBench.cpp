// Measures a menu that is far larger than any in the game: 500 buttons and labels with texts and pictures.

#include "bench/Allocations.h"
#include "engine/files/FileManager.h"
#include "engine/render/FontManager.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetType.h"
#include "host/Folders.h"
#include "host/FrameBuffer.h"
#include "host/Window.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>

namespace {

using namespace Tessaro;

// Begins with a slash because it is used twice: appended to the folder when the file is written,
// and as a name below the root that prepare() adds for that folder.
constexpr const char* kLayout = "/bench-layout.xml";

void writeLayout(const std::string& path) {
    std::ofstream file(path);
    // The buttons below name this prototype and so needn't repeat its pictures and font.
    file << "<Widgets texturePath='/Fluvo/Textures/'>"
            "<WidgetPrototype name='soap' type='WT_PUSH_BUTTON' ninePieces='true' font='normal' "
            "texNormalName='PFD2_UI_button.webp' texHilightName='PFD2_UI_button_pressed.webp'/>";
    for (int i = 0; i < 500; ++i) {
        // Lays the widgets out in 20 columns and 25 rows that start within 720 by 1280: widget 43
        // is in column 3 and row 2, at 125, 120.
        const std::string place = " id='" + std::to_string(i) + "' pos='0 0 " +
                                  std::to_string(20 + i % 20 * 35) + " " + std::to_string(20 + i / 20 * 50) +
                                  "' size='0.1 0 0 0' forceAspect='2:1' ";
        // Odd numbers become buttons and even ones labels, 250 of each. The place is added in both
        // branches, since + binds more tightly than the choice.
        file << (i % 2 ? "<Widget type='WT_PUSH_BUTTON' prototype='soap' textNT='Play'" + place + "/>"
                       : "<Widget type='WT_LABEL' font='normal' textNT='Well dug!' texBGName='white.webp'" +
                             place + "/>");
    }
    file << "</Widgets>";
}

// Stays open, because textures are kept from one benchmark to the next.
Host::Window& window() {
    static const std::unique_ptr<Host::Window> sWindow = Host::openOffscreen();
    return *sWindow;
}

// Can be called at the start of each run. The context is made current every time, and before the
// font is loaded, but the rest happens only once.
void prepare() {
    window().makeCurrent(Host::Context::Main);
    // The initialiser of a static runs a single time, so the roots aren't added again when the
    // library repeats a benchmark.
    static const bool sReady = [] {
        const std::string folder = std::filesystem::temp_directory_path();
        writeLayout(folder + kLayout);
        FileManager::getInstancePtr()->addFileSystemRoot(Host::folders().bundle + "/Content", 50);
        FileManager::getInstancePtr()->addFileSystemRoot(folder, 51);
        FontManager::getInstancePtr()->loadFont("normal", "/Fluvo/Fonts/Bleeker-42.fnt");
        return true;
    }();
    (void)sReady;
}

void layout_load(benchmark::State& state) {
    prepare();
    // Loads the layout once before the clock starts, so that reading the pictures for the first
    // time isn't measured. It stays alive while the widgets in the loop come and go.
    WidgetManager warm;
    if (WidgetHelper::loadWidgetsFromFile(kLayout, warm) != kLoaded)
        return state.SkipWithError("no layout");
    for (auto _ : state) {
        // Destroyed at the end of each pass, so the time covers taking the widgets down as well as
        // loading them.
        WidgetManager widgets;
        WidgetHelper::loadWidgetsFromFile(kLayout, widgets);
    }
}
BENCHMARK(layout_load)->Unit(benchmark::kMillisecond);

// A frame in which nothing moves: the widgets' own updates, and what they add to the batch.
void layout_update(benchmark::State& state) {
    prepare();
    WidgetManager widgets;
    WidgetHelper::loadWidgetsFromFile(kLayout, widgets);
    SpriteBatch batch;
    // With 0 only the updates run. The difference to 1 is the cost of filling and flushing the
    // batch.
    const bool draws = state.range(0) != 0;
    const auto frame = [&] {
        widgets.update(1 / 60.f);
        if (draws) {
            batch.start();
            widgets.draw(batch);
            batch.flush();
        }
    };
    Host::FrameBuffer screen(720, 1280);
    screen.bind();
    // Draws one frame while the context is still there, so that what is prepared only once doesn't
    // count as an allocation of the loop.
    frame();
    window().makeCurrent(Host::Context::None);   // GL does nothing, so only the engine's own work counts
    const long allocations = allocationCount();
    for (auto _ : state)
        frame();
    state.counters["allocations"] = double(allocationCount() - allocations);
    window().makeCurrent(Host::Context::Main);
}
BENCHMARK(layout_update)->ArgName("draws")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}
