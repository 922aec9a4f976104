/*
 * Builds widgets from XML layouts, or changes those that a manager already has. A chain of files
 * is applied from the innermost base outwards, so later files override earlier ones by id. Within
 * a file, the prototypes are read first and then the other elements in document order, which is
 * why a parent must stand above its children. A new widget is a clone of its prototype or comes
 * from makeWidget; it is placed, handed to the manager and then given its remaining attributes.
 * Errors in single elements are logged and the loading goes on.
 */
#include "engine/ui/WidgetHelper.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/WidgetPlacement.h"
#include "engine/ui/WidgetType.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace Tessaro {

namespace {

constexpr const char* kTag = "com.varnel.Ostrel.Tessaro.Graphics.GUI.WidgetHelper";

// Loads a layout file and its base files, which share their prototypes.
class LayoutLoader {
public:
    explicit LayoutLoader(WidgetManager& target) : mTarget(target) {}

    // Returns the error of a base file but applies the current file all the same. If A names B and
    // B names A, the third call stops with kWrongKind, B and then A are applied once each, and the
    // result is kWrongKind.
    LoadStatus load(const std::string& file) {
        if (std::find(mChain.begin(), mChain.end(), file) != mChain.end()) {
            Logger::printf(kTag, Logger::Error, "Layout %s is its own base!\n", file.c_str());
            return kWrongKind;
        }
        mChain.push_back(file);
        // The document is made inside the callback but needed after it, for the base file and for
        // `_apply`, so it lives out here.
        std::optional<XMLDocument> document;
        const FileReadResult read = FileManager::getInstancePtr()->readFile(file, [&](const auto& bytes) {
            document.emplace(bytes.data(), bytes.size(), "Widgets", file);
            return bool(*document);
        });
        if (!read)
            return read.status;
        const XMLNodeIterator root = document->getRootIterator();
        const std::string base = root.getAttribute("baseLayoutFile").asString();
        const LoadStatus status = base.empty() ? kLoaded : load(base);
        // Set after the recursion, which has left the name of the base file here.
        mFile = file;
        _apply(root);
        return status;
    }

private:
    void _apply(const XMLNodeIterator& root);
    bool _readType(const LayoutElement& element, const Widget* earlier, WidgetType& type) const;
    void _readPrototype(const LayoutElement& element);
    void _readWidget(const LayoutElement& element);
    std::unique_ptr<Widget> _make(const LayoutElement& element, WidgetType type, const Widget* parent);
    static void _place(const LayoutElement& element, Widget& widget, const Widget* parent);
    Widget* _findParent(const LayoutElement& element) const;

    WidgetManager& mTarget;
    // Files begun so far, from the requested one to its innermost base. Nothing is taken off,
    // since each file has at most one base.
    std::vector<std::string> mChain;
    std::string mFile;   // the file whose widgets are being read
    // By name. The loader owns them and the manager doesn't know them. An entry may be null if its
    // element couldn't be read.
    std::map<std::string, std::unique_ptr<Widget>> mPrototypes;
};

void LayoutLoader::_apply(const XMLNodeIterator& root) {
    const std::string texturePath = root.getAttribute("texturePath").asString();
    // A pass of its own, so that a widget can use a prototype that stands further down in the
    // file.
    for (auto node = root.getChildNamedIterator("WidgetPrototype"); node; ++node)
        _readPrototype({node, texturePath});
    for (auto node = root.getChildIterator(); node; ++node)
        if (node.getNodeName() == "Widget")
            _readWidget({node, texturePath});
        else
            mTarget.getActions().addElement(node);
}

// Reads the attributes that all kinds of widgets have. Call this after Widget::readLayout.
void readCommon(const LayoutElement& element, Widget& widget, const Widget* parent) {
    bool visible = true;
    if (element.read("visible", visible))
        widget.setVisible(visible);
    // Without attributes of its own, a widget is included if its parent is.
    bool included = visible && (element.has("visible") || !parent || parent->isIncluded());
    // An explicit includeInBuildIn has the last word. Without it, visible="false" excludes the
    // widget, and visible="true" includes it even below an excluded parent.
    element.read("includeInBuildIn", included);
    // This hides the widget too, so an excluded widget ends up invisible even if its element says
    // visible="true".
    if (!included)
        WidgetHelper::hideAndDisableWidgetTree(widget);
    else if (element.has("visible") || element.has("includeInBuildIn"))
        widget.setIncluded(true);   // its base file or its prototype may have excluded it
    if (bool enabled = true; element.read("enabled", enabled))
        widget.setEnabled(enabled);
    // The factor is reset for each element, so one from a prototype or base file must be repeated
    // to last. It is ignored if the element itself turns clipping off.
    widget.clipRectScaleFactor = {1, 1};
    if (!element.read("clipToBounds", widget.clipToBounds) || widget.clipToBounds)
        element.read("clipRectScaleFactor", widget.clipRectScaleFactor);
    if (std::string word; element.read("orientation", word))
        widget.setOrientation(Widget::parseOrientation(word));
    // Any negative layer becomes 1, so -3 gives 1, while 0 stays 0. Without the attribute, the
    // layer is kept.
    if (int layer = 0; element.read("layer", layer))
        widget.setLayer(layer < 0 ? 1 : layer);
}

// A negative id means that there is no parent. An unknown id also gives null after the warning; a
// new widget then goes to the top level, and an existing one is placed by the parent it has.
Widget* LayoutLoader::_findParent(const LayoutElement& element) const {
    const int id = element.getInt("parent");
    if (id < 0)
        return nullptr;
    Widget* parent = mTarget.getWidget(id);
    if (!parent)
        Logger::printf(
            kTag, Logger::Warn,
            "%s: Parent with id [%d] has not yet been loaded. Place parent entry above child entry!\n",
            mFile.c_str(), id);
    return parent;
}

// Makes a widget with its size and place but doesn't attach it; `parent` is just the reference for
// the measurements. A prototype of the wrong type is reported and then ignored, so the widget is
// built from its type alone. The result is null if makeWidget has nothing for the type.
std::unique_ptr<Widget> LayoutLoader::_make(const LayoutElement& element, WidgetType type,
                                            const Widget* parent) {
    const int id = element.getInt("id");
    std::string prototype = "NONE";   // the prototype of widgets that name none, if the file has one
    element.read("prototype", prototype);
    std::unique_ptr<Widget> widget;
    if (const auto found = mPrototypes.find(prototype); found != mPrototypes.end() && found->second) {
        const WidgetType prototypeType = found->second->getType();
        if (prototypeType == type)
            widget = found->second->clone(id);
        else
            Logger::printf(
                kTag, Logger::Error,
                "%s: Error! widget and its prototype are different types: %d is %d, prototype is %d\n",
                mFile.c_str(), id, type, prototypeType);
    }
    if (widget) {
        _place(element, *widget, parent);
    } else if ((widget = makeWidget(type, id))) {
        // The size comes first because the position is worked out from it. Unlike a clone, a plain
        // widget has no earlier values to keep, so both are read even if the attributes are
        // absent.
        widget->setSize(WidgetPlacement::readSize(element, nullptr, parent));
        widget->setLocalPosition(WidgetPlacement::readPosition(element, parent, widget->getSize()));
        widget->snapshotAuthoredPosition();
    }
    return widget;
}

// Keeps the size and place from the prototype or the base file, unless the element has its own.
void LayoutLoader::_place(const LayoutElement& element, Widget& widget, const Widget* parent) {
    // A new size must be in force before the position is read, which depends on it.
    if (element.has("size"))
        widget.setSize(WidgetPlacement::readSize(element, &widget, parent));
    if (element.has("pos")) {
        widget.setLocalPosition(WidgetPlacement::readPosition(element, parent, widget.getSize()));
        widget.snapshotAuthoredPosition();
    }
}

// An element that changes an earlier widget may omit the type.
bool LayoutLoader::_readType(const LayoutElement& element, const Widget* earlier, WidgetType& type) const {
    // On false, the caller has to skip the element, as `type` may not have been set.
    const std::string name = element.getText("type");
    if (name.empty() && earlier)
        type = earlier->getType();
    else if (!findWidgetType(name, type)) {
        Logger::printf(kTag, Logger::Error, "%s: widget %s has the unknown type \"%s\"\n", mFile.c_str(),
                       element.getText(element.has("id") ? "id" : "name").c_str(), name.c_str());
        return false;
    }
    return true;
}

void LayoutLoader::_readPrototype(const LayoutElement& element) {
    // This creates an empty entry for a new name, which stays null if the element fails. The
    // reference remains valid during `_make`, which searches the map but adds nothing to it.
    std::unique_ptr<Widget>& prototype = mPrototypes[element.getText("name")];
    WidgetType type;
    if (!_readType(element, prototype.get(), type))
        return;
    // A later file can refine a prototype of the same type in place. With a different type, a new
    // one replaces it.
    if (prototype && prototype->getType() == type)
        _place(element, *prototype, nullptr);
    else
        prototype = _make(element, type, nullptr);
    if (!prototype)
        return;
    prototype->readLayout(element);
    readCommon(element, *prototype, nullptr);
}

void LayoutLoader::_readWidget(const LayoutElement& element) {
    const int id = element.getInt("id");
    // Widgets with a negative id can't be overridden; each such element makes a new one.
    Widget* existing = id < 0 ? nullptr : mTarget.getWidget(id);
    WidgetType type;
    if (!_readType(element, existing, type))
        return;
    Widget* parent = _findParent(element);
    if (existing) {
        if (existing->getType() != type) {
            Logger::printf(
                kTag, Logger::Error,
                "%s: Error: trying to override a widget using a different widget type (%d / %d)!!\n",
                mFile.c_str(), existing->getType(), type);
            return;
        }
        // The parent serves only to measure the size and place here. An existing widget isn't
        // moved to another parent, and its priority isn't read again.
        if (!parent)
            parent = existing->getParentWidget();
        _place(element, *existing, parent);
        existing->readLayout(element);
        // No parent is passed, so that an element without visibility attributes leaves the widget
        // as it was, even below an excluded parent.
        readCommon(element, *existing, nullptr);
        return;
    }
    std::unique_ptr<Widget> made = _make(element, type, parent);
    if (!made)
        return;
    // Push buttons get priority 1 whatever the file says. For other types, negative values become
    // 0, the strongest priority a file can give.
    const int priority = type == WT_PUSH_BUTTON ? 1 : std::max(element.getInt("priority"), 0);
    // The manager takes ownership here, so the attributes are read through the pointer it returns.
    Widget* widget = parent ? mTarget.addWidget(std::move(made), priority, *parent)
                            : mTarget.addWidget(std::move(made), priority);
    widget->readLayout(element);
    readCommon(element, *widget, parent);
}

}

LoadStatus WidgetHelper::loadWidgetsFromFile(const std::string& file, WidgetManager& target) {
    // Added before loading, so that messages about missing widgets name this file even if it can't
    // be read.
    target.addLayoutName(file);
    const LoadStatus status = LayoutLoader(target).load(file);
    // Widgets that were read stay in the manager after an error, but the scripts for a loaded
    // layout are played only if the whole chain succeeded.
    if (status == kLoaded)
        target.getActions().playLoaded();
    return status;
}

void WidgetHelper::hideAndDisableWidgetTree(Widget& widget) {
    // setVisible is called just for the top widget, while the included flag is written throughout
    // the visit.
    widget.setVisible(false);
    WidgetManager::visitBelow(widget, [](Widget& w) { w.setIncluded(false); });
}

void WidgetHelper::showAndEnableWidgetTree(Widget& widget) {
    widget.setVisible(true);
    // This overwrites the flag of each visited widget, so one that its layout had excluded
    // individually is included afterwards.
    WidgetManager::visitBelow(widget, [](Widget& w) { w.setIncluded(true); });
}

}
