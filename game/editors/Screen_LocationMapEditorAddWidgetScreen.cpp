/*
 * Runs a form whose values live in the texts of its buttons: _set() writes them, _get() reads
 * them, and _add() collects them for the map editor. The screen has two states, the form and the
 * keyboard, and mField tells which field the typed text belongs to. Typing, or choosing from the
 * list of pictures, ends in _commit(), which stores the text, fills in the fields that follow from
 * it and shows the form again. The table kValues ties each field to its key in the file, its first
 * value and its rules.
 */
#include "game/editors/Screen_LocationMapEditorAddWidgetScreen.h"

#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/editors/LevelWriter.h"
#include "game/editors/Screen_LocationMapEditor.h"
#include "game/flow/Navigation.h"

#include <cctype>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kCancel = 1,
    kOk = 2,
    kTyped = 4,
    kDone = 5,
    kFirstDigit = 6,
    kFirstKey = 16,
    kLastKey = 44,
    kBackspace = 46,
    kShift = 47,
    kFirstField = 100,
    kLastField = 130
};
enum Field { kTexture = 101, kExpertTexture = 103, kRatio = 111, kSize = 113, kForExpertsOnly = 121 };

// One character for each ID from kFirstKey to kLastKey: 29 characters for the IDs 16 to 44.
// Changing one side needs the other changed as well.
constexpr char kKeys[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZ._ ";
constexpr Vector2 kReference = {1536, 2048};   // sizes are fractions of such a screen

struct Value {
    int field;
    const char* key;   // in the file
    const char* atFirst;
    bool isOfBackgrounds = false;   // backgrounds have this value, too
    // Saved as "true" or "false", whatever was typed.
    bool isTruth = false;
};
// The position in this table doesn't matter, but the field's number does: those above
// kForExpertsOnly are left out of the file while they have their first value.
constexpr Value kValues[] = {{kTexture, "Texture", "", true},
                             {kExpertTexture, "ExpertModeTexture", "", true},
                             {105, "Layer", "10", true},
                             {107, "ParallaxValue", "1 1", true},
                             {109, "Position", "0 0.5", true},
                             {kRatio, "AspectRatio", "", true},
                             {kSize, "Size", "", true},
                             {115, "WidgetType", "WT_LABEL"},
                             {117, "AspectBasis", "height"},
                             {119, "GateType", ""},
                             {kForExpertsOnly, "IsForExpertModeOnly", "false", true, true},
                             {123, "Velocity", "0 0"},
                             {125, "Tile", "0 0"},
                             {127, "FlipTexture", "false", false, true},
                             {129, "Text", ""}};

}

void Screen_LocationMapEditorAddWidgetScreen::loadPropertyList(const PropertyList& p) {
    mIsBackground = p.getString("AddState") == "AS_BACKGROUND";
}

void Screen_LocationMapEditorAddWidgetScreen::enter() {
    if (!loadLayout("/Fluvo/Data/SN_LocationMapEditorAddWidgetScreen.xml"))
        return;
    for (const Value& value : kValues)
        _set(value.field, value.atFirst);
    _labelKeys();
    _showForm();
}

// Gives an empty text if the layout has no such button, which _add() treats as not set.
std::string Screen_LocationMapEditorAddWidgetScreen::_get(int field) const {
    const auto* button = mWidgets.getWidget<Widget_PushButton>(field);
    return button ? button->getText() : "";
}

void Screen_LocationMapEditorAddWidgetScreen::_set(int field, const std::string& value) {
    if (auto* button = mWidgets.getWidget<Widget_PushButton>(field))
        button->setText(value);
}

// Includes both ends. IDs without a widget are skipped, so ranges may have gaps.
void Screen_LocationMapEditorAddWidgetScreen::_show(int first, int last, bool isShown) {
    for (int id = first; id <= last; ++id)
        if (Widget* widget = mWidgets.getWidget(id))
            widget->setVisible(isShown);
}

void Screen_LocationMapEditorAddWidgetScreen::_showForm() {
    mIsTyping = false;
    _show(kTyped, kShift, false);
    _show(kFirstField, kLastField, true);
    _show(kOk, kOk, true);
    // Has to follow the line that shows all fields. For a background, WidgetType is hidden by
    // hiding 114, its label, and 115.
    for (const Value& value : kValues)   // a field's label has the field's ID minus 1
        if (mIsBackground && !value.isOfBackgrounds)
            _show(value.field - 1, value.field, false);
}

void Screen_LocationMapEditorAddWidgetScreen::_showKeys() {
    mIsTyping = true;
    _show(kFirstField, kLastField, false);
    _show(kOk, kOk, false);
    _show(kTyped, kShift, true);
}

// The labels are also what gets typed, as buttonPressed() appends the text of the pressed key.
// Relabelling is therefore all that a shift needs.
void Screen_LocationMapEditorAddWidgetScreen::_labelKeys() {
    for (int id = kFirstKey; id <= kLastKey; ++id) {
        const char key = kKeys[id - kFirstKey];
        _set(id, std::string(1, mIsUpperCase ? key : char(std::tolower(key))));
    }
}

void Screen_LocationMapEditorAddWidgetScreen::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    if (auto* typed = mWidgets.getWidget<Widget_Label>(kTyped); typed && mIsTyping)
        typed->setText(mTyped);
}

// Ends the entry as the Done key would. It needs a field that is being edited, which
// buttonPressed() sets before it opens the list of pictures.
void Screen_LocationMapEditorAddWidgetScreen::setEntryTextAndCommit(const std::string& text) {
    mTyped = text;
    _commit();
}

void Screen_LocationMapEditorAddWidgetScreen::_commit() {
    // -1 means that no field is being edited.
    if (mField < 0)
        return;
    _set(mField, mTyped);
    _deriveFrom(mField);
    mTyped.clear();
    mField = -1;
    _showForm();
}

// Works down a chain: the picture gives the night picture and the ratio, and the ratio gives the
// size. A ratio typed by hand enters at the second step, and other fields change nothing.
void Screen_LocationMapEditorAddWidgetScreen::_deriveFrom(int field) {
    if (field == kTexture && !_get(kTexture).empty()) {
        const std::string name = _get(kTexture), base = StringHelper::changeExtension(name, "");
        // With the base "tree", "tree.webp" becomes "tree_expert.webp".
        const std::string atNight = base + "_expert" + name.substr(base.size());
        const bool isThere = FileManager::getInstancePtr()->fileExists("/Fluvo/Textures/" + atNight);
        _set(kExpertTexture, isThere ? atNight : "");   // empty: the thing looks the same at night
        const auto picture = TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
        _set(kRatio, LevelWriter::vector2ToString(picture->getSize()));
        // Goes on below as if the ratio had been typed.
        field = kRatio;
    }
    const std::string text = _get(kRatio);
    if (field != kRatio || StringHelper::split(text, ' ').size() != 2)
        return;
    const Vector2 pixels = Property(text).asVector2();
    // A picture of 768 x 512 gets the size 0.5 0.25. As a background it gets 0.375 0.25, as its
    // width is then 0.25 * 768 / 512. A height of 0 skips that division.
    Vector2 size = pixels / kReference;
    if (mIsBackground && pixels.y != 0)   // a background's width depends on its height
        size.x = size.y * pixels.x / pixels.y;
    _set(kSize, LevelWriter::vector2ToString(size));
}

void Screen_LocationMapEditorAddWidgetScreen::_add() {
    // Without the map editor there is nowhere to add to, and the form stays open.
    Screen_LocationMapEditor* editor = Screen_LocationMapEditor::find();
    if (!editor)
        return;
    PropertyList values;
    for (const Value& value : kValues) {
        std::string text = _get(value.field);
        // Anything but "true", in upper or lower case, counts as false, even an empty text.
        if (value.isTruth)
            text = StringHelper::toLowerCase(text) == "true" ? "true" : "false";
        const bool isWanted = value.isOfBackgrounds || !mIsBackground;
        // The fields after kForExpertsOnly are only saved if they were changed.
        const bool isUnset = text.empty() || (value.field > kForExpertsOnly && text == value.atFirst);
        // An unchanged FlipTexture is left out, but an unchanged Layer is written as 10, and
        // IsForExpertModeOnly is written in either case.
        if (isWanted && !isUnset)
            values.setValueForKey(value.key, text);
    }
    editor->addEntry(mIsBackground, values);
    close();
}

void Screen_LocationMapEditorAddWidgetScreen::buttonPressed(int id) {
    if (id == kCancel) {
        back();
    } else if (id == kOk) {
        _add();
    } else if (id == kDone) {
        _commit();
    } else if (id >= kFirstDigit && id < kFirstKey) {
        // The IDs 6 to 15 are the digits 0 to 9, so 9 types a 3.
        mTyped += char('0' + id - kFirstDigit);
    } else if (id >= kFirstKey && id <= kLastKey) {
        mTyped += _get(id);
    } else if (id == kBackspace) {
        if (!mTyped.empty())
            mTyped.pop_back();
    } else if (id == kShift) {
        mIsUpperCase = !mIsUpperCase;
        _labelKeys();
    } else if (id >= kFirstField && id <= kLastField) {
        mField = id;
        // Typing starts from nothing, not from the field's old text, so pressing Done at once
        // empties the field.
        mTyped.clear();
        _showKeys();
        // The field is already set and the keys are shown, so a choice from the list can be
        // committed directly.
        if (id == kTexture || id == kExpertTexture)
            ScreenSettings::goPopup(kScreenLocationMapEditorTextureSelect);
    }
}

}
