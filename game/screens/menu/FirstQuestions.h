#pragma once

namespace Fluvo::FirstQuestions {

// What a new player reads and answers before the first level, one after another: the terms, the age, and
// whether we may learn from them. Opens the next one; false when there is none.
bool ask();

}
