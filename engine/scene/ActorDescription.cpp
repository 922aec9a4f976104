/*
 * Reads an actor's XML description into plain vectors and maps, keeping what the group and scene
 * filters let through. The sections are read in a fixed order, because animations are matched with
 * the scenes and groups already kept, and props with the actions of the animations already kept.
 * Groups refer to animations by their index in the vector, and markers are numbered across all
 * animations. Elements that lack a required attribute are passed over, and loading goes on.
 */
#include "engine/scene/ActorDescription.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/scene/AnimationEvent.h"

#include <algorithm>

namespace Tessaro {

namespace {

std::vector<std::string> listOf(const PropertyList& values, const char* key) {
    return StringHelper::split(values.getString(key), '|');
}

// Returns nothing if the element's name is unknown or a required attribute is missing; readEvents
// then leaves the element out. The code and the marker stay 0 and -1 here, because one element can
// serve several event types and readEvents fills them in for each.
std::optional<ActorAction> readAction(const XMLNodeIterator& element) {
    constexpr int kAsBefore = -2;   // numParticles is missing: the emitter keeps its number
    PropertyList values = element.getAttributes();
    std::string kind = element.getNodeName();
    ActorAction action{0, -1, {}};
    if (kind == "SoundAction") {
        SoundAction sound;
        sound.group = values.getInt("sound", -1);
        sound.index = values.getInt("soundSpecific", -1);
        sound.file = values.getString("soundFile");
        sound.isVoice = values.getInt("isVO") == 1;
        action.what = sound;
    } else if (kind == "PropAction" && values.keyExists("propName")) {
        PropAction prop;
        prop.prop = values.getString("propName");
        prop.animation = values.getString("animationName");
        prop.playbackMode = playbackModeFromName(values.getString("playbackMode"));
        prop.loops = values.getInt("numLoops", -1);
        prop.playOffset = values.getFloat("playOffset");
        // The optional stays empty if the attribute is missing, so that ActorProps::apply can tell
        // "unchanged" from an explicit false.
        if (values.keyExists("visible"))
            prop.visible = values.getBool("visible");
        if (values.keyExists("layer"))
            prop.layer = values.getInt("layer");
        std::string scene = values.getString("sceneProp");
        prop.scene = scene == "show"   ? PropAction::kShowInScene
                     : scene == "hide" ? PropAction::kHideFromScene
                                       : PropAction::kAsBefore;
        action.what = prop;
    } else if (kind == "AnimationAction" && values.keyExists("animation")) {
        action.what = AnimationAction{values.getString("animation"), !values.getBool("isSpecific"),
                                      values.getBool("crossFade", true), values.getInt("loops"),
                                      values.getFloat("playOffset")};
    } else if (kind == "EmitterAction" && values.keyExists("emitterIndex")) {
        EmitterAction emitter{values.getInt("emitterIndex"), values.getBool("active"), {}};
        // A missing number reads as -2 and fails the test, so the optional stays empty; -1 and
        // above are stored.
        if (const int number = values.getInt("numParticles", kAsBefore); number > kAsBefore)
            emitter.number = number;
        action.what = emitter;
    } else {
        return {};
    }
    return action;
}

// Compares exactly, so the caller must pass lower case. The result 0 stands for an unknown name.
int eventCode(const std::string& name) {
    using Event = AnimationEvent;
    static const std::pair<const char*, int> kNames[] = {
        {"began", Event::kBegan},   {"pause", Event::kPaused},      {"stopped", Event::kStopped},
        {"looped", Event::kLooped}, {"finished", Event::kFinished}, {"marker", Event::kMarker}};
    for (const auto& [known, code] : kNames)
        if (name == known)
            return code;
    return 0;
}

// Adds the event's actions once for each type that it lists: "began|marker" with two actions gives
// four entries, of which the last two carry the marker's number. animation.firstMarker must be set
// before the call, since the numbers are counted from it.
void readEvents(const XMLNodeIterator& events, ActorAnimation& animation) {
    for (auto event = events.getChildIterator(); event; ++event) {
        PropertyList values = event.getAttributes();
        std::vector<ActorAction> actions;
        for (auto element = event.getChildIterator(); element; ++element)
            if (auto action = readAction(element))
                actions.push_back(*action);
        for (const std::string& type : listOf(values, "type")) {
            int code = eventCode(StringHelper::toLowerCase(type)), marker = -1;
            if (code == 0)
                continue;
            if (code == AnimationEvent::kMarker) {
                // The number is taken before the time is appended: with firstMarker 5 and one
                // marker already there, this one gets 6. An event without actions still adds its
                // marker.
                marker = animation.firstMarker + int(animation.markers.size());
                animation.markers.push_back(values.getFloat("time", -1));
            }
            for (ActorAction action : actions) {
                action.code = code;
                action.marker = marker;
                animation.actions.push_back(std::move(action));
            }
        }
    }
}

// The sprite attribute wins if a prop has a skeleton too. `count` makes default names differ:
// hat.png, read when two props have been kept, becomes hat_2.
ActorProp readProp(const PropertyList& values, std::size_t count) {
    ActorProp prop;
    prop.isSkeleton = !values.keyExists("sprite");
    prop.file = values.getString(prop.isSkeleton ? "skeleton" : "sprite");
    prop.name = values.getString("name", StringHelper::removeExtension(StringHelper::basename(prop.file)) +
                                             "_" + std::to_string(count));
    for (const std::string& type : listOf(values, "type")) {
        prop.onSkeleton |= type == "skeleton";
        prop.isSceneProp |= type == "scene";
    }
    prop.bone = values.getString("bone");
    prop.startAnimation = values.getString("startAnimation");
    prop.pauseOnStart = values.getBool("pauseOnStart");
    prop.layer = values.getInt("layer");
    prop.position = values.getVector2("relativePos");
    prop.scale = values.getVector2("relativeScale", {1, 1});
    prop.angle = values.getFloat("relativeAngle");
    prop.visible = values.getBool("visible", true);
    return prop;
}

}

bool ActorDescription::load(const std::string& path, const std::set<std::string>& groupFilter,
                            const std::set<std::string>& sceneFilter) {
    *this = {};
    this->file = path;
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return false;
    XMLDocument document(file, "AnimationList");
    if (!document)
        return false;
    animationFiles = listOf(document.getRootIterator().getAttributes(), "aniFiles");

    // A missing section gives a default iterator, so the loops below need no test of their own.
    auto sectionOf = [&document](const char* name) {
        auto section = document.getIteratorTo(name);
        return section ? section.getChildIterator() : XMLNodeIterator();
    };
    for (auto scene = sectionOf("Scenes"); scene; ++scene) {
        std::string name = scene.getAttribute("name").asString();
        // Without a scene filter, all named scenes are kept if there is no group filter either,
        // and none if there is one. The number of scenes kept so far picks the bit: the first
        // scene gets 1, the third gets 4. The 33rd shares its bit with the first, because the
        // shift wraps at 32. A repeated name keeps its first bit.
        if (!name.empty() && (sceneFilter.empty() ? groupFilter.empty() : sceneFilter.count(name)))
            scenes.try_emplace(name, SceneMask(1) << scenes.size() % 32);
    }
    for (auto group = sectionOf("Groups"); group; ++group)
        _readGroup(group, groupFilter);
    for (auto animation = sectionOf("Animations"); animation; ++animation)
        _readAnimation(animation, groupFilter, sceneFilter);
    for (auto prop = sectionOf("Props"); prop; ++prop)
        if (prop.getNodeName() == "Prop")
            _readProp(prop, sceneFilter);
    for (auto emitter = sectionOf("Emitters"); emitter; ++emitter) {
        if (emitter.getNodeName() != "Emitter" || !emitter.hasAttribute("path"))
            continue;
        emitters.push_back(
            {emitter.getAttribute("path").asString(), emitter.getAttribute("baseNode").asString(), {}});
        for (auto zone = emitter.getChildNamedIterator("EmitterZone"); zone; ++zone)
            if (zone.hasAttribute("position"))
                emitters.back().zones.push_back(EmitterZone::fromAttributes(zone.getAttributes()));
    }
    return true;
}

// Keeps a group that has a name other than "none" and passes the filter. Of two groups with the
// same name the first one stays, and the successors listed in the second aren't read.
void ActorDescription::_readGroup(const XMLNodeIterator& element, const std::set<std::string>& filter) {
    std::string name = element.getAttribute("name").asString();
    if (name.empty() || StringHelper::toLowerCase(name) == "none" || !(filter.empty() || filter.count(name)))
        return;
    auto [place, isNew] = groups.try_emplace(name);
    if (!isNew) {
        Logger::printf("Tessaro", Logger::Error, "%s has the group [%s] twice\n", file.c_str(), name.c_str());
        return;
    }
    for (auto next = element.getChildNamedIterator("NextAnimationGroup"); next; ++next) {
        PropertyList values = next.getAttributes();
        place->second.next.push_back({values.getString("name"), values.getInt("loops"),
                                      values.getInt("probability", 1), values.getBool("crossFade", true)});
    }
}

void ActorDescription::_readAnimation(const XMLNodeIterator& element,
                                      const std::set<std::string>& groupFilter,
                                      const std::set<std::string>& sceneFilter) {
    ActorAnimation animation;
    animation.name = element.getAttribute("name").asString();
    animation.armature = element.getAttribute("armatureName").asString();
    if (animation.name.empty() || animation.armature.empty())
        return;
    Property canCrossFade;
    animation.canCrossFade = !element.getAttribute("canCrossFade", canCrossFade) || canCrossFade.asInt() == 1;

    // This is the answer for an animation without a list of scenes. It counts as being in the
    // scene unless there is only a group filter; then one of the kept groups must bring it in.
    bool inScene = groupFilter.empty() || !sceneFilter.empty();
    if (auto list = element.getChildNamedIterator("Scenes")) {
        SceneMask mask = 0;
        for (auto scene = list.getChildIterator(); scene; ++scene)
            if (auto known = scenes.find(scene.getAttribute("name").asString()); known != scenes.end())
                mask |= known->second;
        inScene = mask != 0;
        // If none of the listed scenes was kept, a group can still bring the animation in. It then
        // gets all bits, because a mask of 0 would match no scene.
        animation.scenes = inScene ? mask : kEveryScene;
    }
    // If only scenes are filtered, animations of other scenes are skipped, whatever their groups are.
    if (!inScene && groupFilter.empty() && !sceneFilter.empty())
        return;
    if (auto list = element.getChildNamedIterator("Groups"))
        for (auto group = list.getChildIterator(); group; ++group)
            if (std::string name = group.getAttribute("name").asString(); groups.count(name))
                animation.groups.insert(name);
    if (!inScene && animation.groups.empty())
        return;
    // Numbering goes on after the last kept animation: if that one starts at 3 and has 2 markers,
    // this one starts at 5. It must happen before readEvents, which uses the number.
    if (!animations.empty())
        animation.firstMarker = animations.back().firstMarker + int(animations.back().markers.size());
    if (auto events = element.getChildNamedIterator("Events"))
        readEvents(events, animation);
    // size() is the index that the animation gets from the push_back below, so this must come
    // first. The names were checked above, so [] creates no new group.
    for (const std::string& group : animation.groups)
        groups[group].animations.push_back(int(animations.size()));
    animations.push_back(std::move(animation));
}

void ActorDescription::_readProp(const XMLNodeIterator& element, const std::set<std::string>& sceneFilter) {
    PropertyList values = element.getAttributes();
    ActorProp prop = readProp(values, props.size());
    if (prop.file.empty()) {
        Logger::printf("Tessaro", Logger::Error, "%s: a prop has no file [%s]\n", file.c_str(),
                       prop.name.c_str());
        return;
    }
    // Looks for the prop's name in the actions of all kept animations, which is why load reads the
    // animations before the props.
    bool wanted = std::any_of(animations.begin(), animations.end(), [&](const ActorAnimation& animation) {
        return std::any_of(animation.actions.begin(), animation.actions.end(),
                           [&](const ActorAction& action) {
                               auto* change = std::get_if<PropAction>(&action.what);
                               return change && change->prop == prop.name;
                           });
    });
    if (prop.isSceneProp)
        for (const std::string& name : listOf(values, "scenes")) {
            // With an empty sceneFilter this never makes a prop wanted, so a scene prop then needs
            // an action that names it. Scenes that weren't kept add no bit to the mask.
            wanted |= sceneFilter.count(name) != 0;
            if (auto known = scenes.find(name); known != scenes.end())
                prop.scenes |= known->second;
        }
    if (wanted)
        props.push_back(std::move(prop));
}

int ActorDescription::indexOf(const std::string& name) const {
    // Of several with the same name, the last one counts.
    for (int i = int(animations.size()) - 1; i >= 0; --i)
        if (animations[i].name == name)
            return i;
    return -1;
}

// An unknown name also gives every scene, but it is logged. After loading with only a group filter
// no scenes are known, so this happens for each nonempty name.
SceneMask ActorDescription::getScene(const std::string& name) const {
    auto known = scenes.find(name);
    if (known != scenes.end())
        return known->second;
    if (!name.empty())
        Logger::printf("Tessaro", Logger::Error, "%s has no scene [%s]\n", file.c_str(), name.c_str());
    return kEveryScene;
}

}
