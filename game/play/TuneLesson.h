#pragma once

namespace Fluvo {

struct Stage;

// The start of a level with a melody: its notes appear in a row, then each one flies to its place and is
// played.
class TuneLesson {
public:
    explicit TuneLesson(Stage& stage) : mStage(stage) {}

    void play() const;   // adds the lesson to the timeline

private:
    void _bringNotes(int count) const;
    void _sing(int note) const;

    Stage& mStage;
};

}
