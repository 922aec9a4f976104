#pragma once

namespace Fluvo {

struct Stage;

// How a level with a melody begins: its notes come in as a row, then each flies to its place and is heard.
class TuneLesson {
public:
    explicit TuneLesson(Stage& stage) : mStage(stage) {}

    void play() const;   // on the timeline

private:
    void _bringNotes(int count) const;
    void _sing(int note) const;

    Stage& mStage;
};

}
