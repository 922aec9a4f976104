// Tests the panel with its real engine, which tests/panel installs. A page from a server on this machine
// opens over the game, gets taps and text, keeps a cookie, sends messages to the game, and is closed. The
// tests save pictures of what a player sees.

#include "host/FrameBuffer.h"
#include "host/OpenGL.h"
#include "host/Record.h"
#include "host/Window.h"
#include "tests/publisher/PublisherTest.h"

#include <librsvg/rsvg.h>

#include <filesystem>
#include <map>

namespace {

using Touch = Host::PanelWebView::Touch;
using Reply = TestServer::Reply;

// The page below is laid out for this width: its input and button reach from x = 40 to x = 420, so
// a tap at x = 240 hits either of them.
constexpr int kWidth = 480, kHeight = 720;

// The page sends each message by opening an address in a hidden iframe. If the page itself went there, it
// would stop loading.
constexpr const char* kPage = R"page(<!doctype html>
<meta name="viewport" content="width=device-width">
<style>
    body { margin: 0; font: 24px sans-serif; background: #fffbe8; text-align: center }
    input, button { position: absolute; left: 40px; width: 380px; height: 80px; font-size: 28px; box-sizing: border-box }
    input { top: 200px } button { top: 320px; background: #4a90c2; color: white; border: 0; border-radius: 16px }
</style>
<h1>Friends of the well</h1>
<p>What is your duck called?</p>
<input id="name"><button onclick="tell()">Tell the game</button>
<script>
    var heard = [];
    function iosPellpipe(name, value) { heard.push(name); }
    function say(name, value) {
        var frame = document.createElement("iframe");
        frame.style.display = "none";
        frame.src = name + ":##sendToApp##" + encodeURIComponent(value);
        document.body.appendChild(frame);
    }
    function tell() {
        say("api-event", JSON.stringify({name: "DUCK", data: {called: document.getElementById("name").value,
                                                              heard: heard, cookie: document.cookie}}));
    }
    document.cookie = "duck=yellow; path=/";
    onhashchange = function() {
        if (location.hash == "#/wake") say("api-event", JSON.stringify({name: "DUCK", data: "awake"}));
    };
    onload = function() { say("initialized", ""); say("menu-state", '{"visible": true}'); };
</script>
)page";

// Draws the panel with OpenGL and keeps one texture for each name. The library's pictures are
// loaded once, while "page" and "field" are filled again in each drawing, because their contents
// change.
class RealPanel : public PublisherTest {
protected:
    void SetUp() override {
        PublisherTest::SetUp();
        mFrameTime = 0.016;
        // The answer reads mPage when a request arrives, so a test may replace the page after
        // SetUp. It runs on a thread of the server and takes no lock for mPage, so the page must
        // be set before the panel opens.
        mServer.setAnswer([this](const TestServer::Request& request) {
            return request.path == "/mobile_api"
                       ? Reply{.body = mPage, .headers = "Content-Type: text/html; charset=utf-8\r\n"}
                       : Reply();
        });
        // Textures and frame buffers need an OpenGL context, so nothing can be drawn before this.
        mWindow = Host::openOffscreen();
        ASSERT_TRUE(mWindow);
        PelloriaAPI::initialize(7, "key", settings({{"domain", mServer.getAddress()}}));
        PelloriaAPI::mobile()->resize(kWidth, kHeight);
    }
    void TearDown() override {
        // The textures go while mWindow is still there; as a member it outlives TearDown.
        for (const auto& [name, texture] : mTextures)
            glDeleteTextures(1, &texture);
        PublisherTest::TearDown();
    }

    // Draws the panel as a game might do it.
    void draw(const Host::FrameBuffer& frame) {
        // Without a new picture of the page, the texture from an earlier drawing stays in use.
        if (const Host::PanelWebView::Picture* page = PelloriaAPI::mobile()->getPage())
            upload("page", page->width, page->height, page->stride, page->pixels);
        frame.bind();
        glMatrixMode(GL_PROJECTION);
        glLoadIdentity();
        // Puts the origin at the top left with y growing downwards, one unit for each pixel, as
        // the parts and the taps count.
        glOrtho(0, kWidth, kHeight, 0, -1, 1);
        glMatrixMode(GL_MODELVIEW);
        glLoadIdentity();
        glClearColor(0.3f, 0.5f, 0.25f, 1);   // the game
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);   // all pictures are premultiplied
        glEnableClientState(GL_VERTEX_ARRAY);
        glEnableClientState(GL_TEXTURE_COORD_ARRAY);
        // These are pairs of x and y in the order of a triangle strip: top left, top right, bottom
        // left, bottom right. They serve both as texture coordinates and as a unit square that is
        // stretched to each part.
        constexpr float kCorners[] = {0, 0, 1, 0, 0, 1, 1, 1};
        glTexCoordPointer(2, GL_FLOAT, 0, kCorners);
        for (const PellPanelPart& part : PelloriaAPI::mobile()->getParts()) {
            if (part.kind == PellPanelPart::Picture && !mTextures.contains(part.name))
                load(part.name);
            if (part.kind == PellPanelPart::Field)
                drawField(part);
            // A field can't be looked up by its part's name, since that holds the text to show.
            const auto texture = mTextures.find(part.kind == PellPanelPart::Page    ? "page"
                                                : part.kind == PellPanelPart::Field ? "field"
                                                                                    : part.name);
            // The page has no texture until its first picture has come, and a picture that
            // couldn't be loaded has none either. Such parts are left out, because the iterator
            // must not be read below. A colour needs no texture.
            if (part.kind != PellPanelPart::Colour && texture == mTextures.end())
                continue;
            float corners[8];
            // Even places are x and odd ones y. A part at 10, 20 that is 100 wide and 50 high
            // gives 10, 20, 110, 20, 10, 70, 110, 70.
            for (int i = 0; i < 8; ++i)
                corners[i] =
                    float(i % 2 ? part.y + kCorners[i] * part.height : part.x + kCorners[i] * part.width);
            // OpenGL keeps only the pointer and reads the corners in glDrawArrays, so the array
            // has to live until then.
            glVertexPointer(2, GL_FLOAT, 0, corners);
            const bool isColour = part.kind == PellPanelPart::Colour;
            (isColour ? glDisable : glEnable)(GL_TEXTURE_2D);
            // The iterator may be at the end for a colour, so it is read only for the other kinds.
            if (!isColour)
                glBindTexture(GL_TEXTURE_2D, texture->second);
            // Textures are multiplied by the current colour, so white leaves them as they are. The
            // casts to GLubyte keep the lowest eight bits: 0x4a90c2 becomes 0x4a, 0x90 and 0xc2.
            const std::uint32_t colour = isColour ? part.colour : 0xffffff;
            glColor4ub(GLubyte(colour >> 16), GLubyte(colour >> 8), GLubyte(colour), 255);
            glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        }
    }
    // Draws the SVG at its own size; OpenGL scales it to the part later. If the file is missing,
    // the assertion leaves only this method, and draw then skips the part.
    void load(const std::string& name) {   // a picture of the library
        const std::string path = SOURCE_FOLDER "/publisher/panel/pictures/" + name + ".svg";
        RsvgHandle* drawing = rsvg_handle_new_from_file(path.c_str(), nullptr);
        ASSERT_TRUE(drawing) << path;
        double width = 0, height = 0;
        rsvg_handle_get_intrinsic_size_in_pixels(drawing, &width, &height);
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(width), int(height));
        cairo_t* canvas = cairo_create(surface);
        const RsvgRectangle all{0, 0, width, height};
        rsvg_handle_render_document(drawing, canvas, &all, nullptr);
        // Cairo may hold back drawing until a flush, so this must come before the pixels are read
        // directly.
        cairo_surface_flush(surface);
        upload(name, int(width), int(height), cairo_image_surface_get_stride(surface),
               cairo_image_surface_get_data(surface));
        // glTexImage2D has copied the pixels by now, so the surface may go.
        cairo_destroy(canvas);
        cairo_surface_destroy(surface);
        g_object_unref(drawing);
    }
    // Paints from back to front: background, border, text, cursor and selection. The part must
    // have a field, which is read without a check. The whole picture is made anew for each
    // drawing, so it follows each key.
    void drawField(const PellPanelPart& part) {
        const PellWebTextField& field = *part.field;
        const PellWebTextField::Style& style = field.style;
        cairo_surface_t* surface =
            cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(part.width), int(part.height));
        cairo_t* canvas = cairo_create(surface);
        const auto setColour = [&](std::uint32_t rgb) {
            cairo_set_source_rgb(canvas, (rgb >> 16 & 255) / 255., (rgb >> 8 & 255) / 255.,
                                 (rgb & 255) / 255.);
        };
        // A negative colour means no background. A new surface is transparent, so the page then
        // shows through.
        if (style.backgroundColor >= 0) {
            setColour(std::uint32_t(style.backgroundColor));
            cairo_paint(canvas);
        }
        if (style.isRound) {
            setColour(style.borderColor);
            // The line is centred on the edge of the picture, so a border of 2 needs a line of 4.
            cairo_set_line_width(canvas, 2 * style.borderWidth);   // its outer half is cut off
            cairo_rectangle(canvas, 0, 0, part.width, part.height);
            cairo_stroke(canvas);
        }
        cairo_select_font_face(canvas, style.fontFamily.c_str(), CAIRO_FONT_SLANT_NORMAL,
                               CAIRO_FONT_WEIGHT_NORMAL);
        cairo_set_font_size(canvas, style.fontSize);
        constexpr double kMargin = 8;
        // Centres letters that are about 0.7 of the font size high. With a height of 60 and a size
        // of 24 the base is at (60 + 16.8) / 2 = 38.4, which leaves 21.6 above and below the
        // letters.
        const double base = (part.height + 0.7 * style.fontSize) / 2;
        setColour(field.value.empty() ? 0x999999 : style.fontColor);   // the placeholder is grey
        cairo_move_to(canvas, kMargin, base);
        cairo_show_text(canvas, part.name.c_str());
        // Finds the x of a place in the text by measuring all that comes before it. The place
        // counts bytes, not letters, and must not split a letter: "ë" has two bytes. The advance
        // is used rather than the width of the ink, so that spaces at the end count.
        const auto placeOf = [&](std::size_t byte) {
            cairo_text_extents_t before{};
            cairo_text_extents(canvas, field.value.substr(0, byte).c_str(), &before);
            return kMargin + before.x_advance;
        };
        const double cursor = placeOf(field.cursor), anchor = placeOf(field.anchor);
        cairo_rectangle(canvas, cursor, base - style.fontSize, 2, 1.2 * style.fontSize);
        cairo_fill(canvas);
        cairo_set_source_rgba(canvas, 0.2, 0.5, 1, 0.3);   // over the selection
        // Without a selection the cursor and the anchor are equal and the rectangle is empty.
        // After a selection to the left the width is negative, which Cairo accepts.
        cairo_rectangle(canvas, anchor, base - style.fontSize, cursor - anchor, 1.2 * style.fontSize);
        cairo_fill(canvas);
        cairo_surface_flush(surface);
        upload("field", int(part.width), int(part.height), cairo_image_surface_get_stride(surface),
               cairo_image_surface_get_data(surface));
        cairo_destroy(canvas);
        cairo_surface_destroy(surface);
    }
    void upload(const std::string& name, int width, int height, int stride, const std::uint8_t* pixels) {
        // OpenGL is not told of a stride, so it takes the rows to follow each other without gaps,
        // four bytes for each pixel.
        EXPECT_EQ(stride, width * 4);
        // A new name starts with 0, which is never the number of a generated texture. So the
        // texture is made once and later uploads fill it again.
        GLuint& texture = mTextures[name];
        if (texture == 0)
            glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        // The default filter needs mipmaps, and without them the texture would count as incomplete
        // and not be drawn.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        // Cairo keeps each pixel as one 32-bit number with alpha on top, which lies in memory as
        // blue, green, red, alpha on a little-endian machine.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_BYTE, pixels);
        // An error stays until it is asked for, so one from an earlier call can also show up here.
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR)) << name;
    }
    // The picture is saved for people to look at and is compared with nothing; the test fails here
    // only if it can't be saved or drawing reports an error.
    void shoot(const std::string& name) {
        const Host::FrameBuffer frame(kWidth, kHeight);
        draw(frame);
        EXPECT_TRUE(frame.read().savePng(name));
    }
    // Sleeps as long as the game's clock advances, so both run at about the same speed: 60 frames
    // are nearly a second. In waitUntil the sleep is only a millisecond, and the game's clock runs
    // ahead.
    void pass(int frames) {
        for (int i = 0; i < frames; ++i) {
            frame();
            Host::Clock::advance(mFrameTime);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    }
    // Takes places on the screen, where the page starts 44 below the top, so the tests add 44 to a
    // y of the page. The finger stays down for three frames, and the 20 frames afterwards give the
    // page time to react.
    void tap(double x, double y) {
        PelloriaAPI::mobile()->touch(Touch::Down, x, y);
        pass(3);
        PelloriaAPI::mobile()->touch(Touch::Up, x, y);
        pass(20);
    }
    // The button appears after the page has sent "menu-state", so it also shows that the page's
    // script has run and its messages arrive.
    bool hasMenu() const {
        for (const PellPanelPart& part : PelloriaAPI::mobile()->getParts())
            if (part.name == "toolbar-menu")
                return true;
        return false;
    }
    // Passes over events with other names. Data that can't be parsed counts as null, so the wait
    // goes on; after 20 seconds without a duck the result is null.
    PellValue waitForDuck() {
        PellValue told;
        waitUntil([&] {
            for (const PellEventBundle& event : PelloriaAPI::pollEventBundles())
                if (event.name == "DUCK")
                    told = PellValue::parse(event.jsonBundle).value_or(PellValue());
            return !told.isNull();
        });
        return told;
    }

    std::string mPage = kPage;
    std::unique_ptr<Host::Window> mWindow;
    std::map<std::string, GLuint> mTextures;
};

TEST_F(RealPanel, OpensWorksAndCloses) {
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow();
    // Ten frames are 0.16 seconds, so this picture shows the panel soon after it starts to open.
    pass(10);
    shoot("panel-slides.png");
    ASSERT_TRUE(waitUntil([&] { return hasMenu(); })) << "the page has said that it has a menu";
    pass(60);
    // The middle of the input: it starts at 200 and is 80 high.
    tap(240, 44 + 240);
    panel->type("Zxë");
    // The first key puts the cursor between "x" and "ë", the second selects the "x", and the "o"
    // replaces it. The "ë" also shows that a step is a whole letter and not a byte.
    panel->key(Host::PanelWebView::Left);
    panel->key(Host::PanelWebView::Left, true);
    panel->type("o");   // instead of the x
    pass(30);
    shoot("panel-open.png");
    // The middle of the button, from 320 to 400 in the page. Its script sends the text, the cookie
    // and the names of all messages that the page has heard.
    tap(240, 44 + 360);
    const PellValue told = waitForDuck();
    EXPECT_EQ(told["called"].getText(), "Zoë");
    EXPECT_NE(told["cookie"].getText().find("duck=yellow"), std::string::npos) << told.print();
    EXPECT_NE(told["heard"].print().find("\"config\""), std::string::npos) << told.print();
    ASSERT_TRUE(waitUntil([&] { return !panel->isPelloriaWindowOpen(); }))
        << "a message to the game closes the panel";
    shoot("panel-closed.png");

    panel->openPelloriaWindow();
    // The page says "awake" only when its address changes to "#/wake", which a page loaded anew
    // would not report by itself.
    EXPECT_EQ(waitForDuck(), PellValue("awake")) << "the same page, without loading again";

    // The page's cookies also go with the library's own requests.
    PelloriaAPI::applicationDidEnterBackground();
    pass(20);
    // The game's clock moves only when it is told to, so this is the whole time that the player is
    // away.
    Host::Clock::advance(100);
    PelloriaAPI::applicationWillEnterForeground();
    EXPECT_TRUE(waitUntil([&] {
        for (const TestServer::Request& request : mServer.getRequests())
            if (request.path == "/games/play_mobile.json" &&
                request.headers.find("duck=yellow") != std::string::npos)
                return true;
        return false;
    }));
}

TEST_F(RealPanel, LinksOpenInTheBrowserAndTheGameDrawsTheTextField) {
    mPage = R"page(<!doctype html><meta name="viewport" content="width=device-width">
<style>a { display: block; padding: 40px; font: 28px sans-serif }</style>
<a href="https://ducks.example/one">A site for ducks</a>
<a href="https://ducks.example/two" target="_blank">Another one</a>
<script>
    function iosPellpipe() {}
    function say(name, value) {
        var frame = document.createElement("iframe");
        frame.style.display = "none";
        frame.src = name + ":##sendToApp##" + encodeURIComponent(value);
        document.body.appendChild(frame);
    }
    onload = function() {
        say("initialized", "");
        say("menu-state", '{"visible": true}');
        say("native-text-field", JSON.stringify({visible: true, max_length: 40, placeholder: "Say hello",
            bounds: {x: 20, y: 560, w: 430, h: 60},
            style: {border_style: "round", border_width: 2, border_color: 0x4a90c2, background_color: 0xffffff,
                    font_family: "sans-serif", font_size: 24, font_color: 0x333333}}));
        document.links[0].click();   // the player hasn't tapped it
    };
</script>)page";
    // The record is shared by the whole program, so lines from earlier tests must go first.
    Host::Record::clear();
    PellMobile* panel = PelloriaAPI::mobile();
    panel->openPelloriaWindow();
    ASSERT_TRUE(waitUntil([&] { return hasMenu(); }));
    pass(60);
    shoot("panel-placeholder.png");
    panel->type("Hello ducks");
    // Five steps back from the end of "Hello ducks" lead to the "d", so the text becomes "Hello
    // five ducks". The next five steps select "five " from right to left, with the cursor before
    // the anchor.
    for (int i = 0; i < 5; ++i)
        panel->key(Host::PanelWebView::Left);
    panel->type("five ");
    for (int i = 0; i < 5; ++i)
        panel->key(Host::PanelWebView::Left, true);
    shoot("panel-text.png");
    // The page has clicked its first link by script while loading, and that must not have opened
    // anything.
    EXPECT_TRUE(Host::Record::lines().empty());
    // Each link is a block with a padding of 40 around one line of text, so it is a little over
    // 110 high. 60 lies in the first and 170 in the second.
    tap(100, 44 + 60);
    tap(100, 44 + 170);
    // The comparison is exact: each tap opens one address, also for the link that asks for a new
    // window.
    EXPECT_EQ(Host::Record::lines(), (std::vector<std::string>{"links open https://ducks.example/one",
                                                               "links open https://ducks.example/two"}));
    EXPECT_TRUE(hasMenu()) << "the page is still there";
}

TEST_F(RealPanel, TheLastCookieIsKept) {
    // SetUp has already started the library without a store key, so it has to start again with
    // one.
    PelloriaAPI::shutdown();
    const PelloriaAPI::Fields own = {{"domain", mServer.getAddress()}, {"store_key", "0123456789"}};
    mPage = "<body style='height: 600px' onclick='document.cookie = \"pell_svid=late; path=/\"'>";
    PelloriaAPI::initialize(7, "key", settings(own));
    PelloriaAPI::mobile()->resize(kWidth, kHeight);
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitUntil([&] {
        return std::ranges::any_of(mServer.getRequests(), [](const TestServer::Request& request) {
            return request.path == "/mobile_api";
        });
    }));
    // The request shows only that the page was asked for. It still has to load before a tap can
    // reach its script.
    pass(60);
    tap(200, 300);
    // The cookie is set just before the shutdown, which has to save it without holding up the game
    // for long.
    const auto start = std::chrono::steady_clock::now();
    PelloriaAPI::shutdown();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    PelloriaAPI::initialize(7, "key", settings(own));
    // The panel isn't opened again and the server sets no cookie, so "late" can only come from
    // what was kept over the shutdown.
    EXPECT_TRUE(
        waitUntil([] { return PelloriaAPI::getAutoProperty("site_visitor_id") == PellValue("late"); }));
    const auto folder = std::filesystem::status(Host::folders().library + "/Panel");
    EXPECT_EQ(folder.permissions(), std::filesystem::perms::owner_all) << "nobody else may read the cookies";
}

TEST_F(RealPanel, PagesFromOtherSitesArentShown) {
    // This server differs from the first one only in its port, and that is enough to make it
    // another site.
    TestServer other;
    other.setAnswer([&](const TestServer::Request&) {
        return Reply{.body = kPage, .headers = "Content-Type: text/html\r\n"};
    });
    mPage = "<script>onload = function() { location.href = '" + other.getAddress() + "/'; }</script>";
    PelloriaAPI::mobile()->openPelloriaWindow();
    ASSERT_TRUE(waitUntil([&] {
        for (const TestServer::Request& request : mServer.getRequests())
            if (request.path == "/mobile_api")
                return true;
        return false;
    }));
    // Nothing can be awaited when nothing should happen, so the test gives the page about two
    // seconds to get away.
    pass(120);
    EXPECT_TRUE(other.getRequests().empty());
    // The other server would send the usual page, whose menu would give it away.
    EXPECT_FALSE(hasMenu());
}

}
