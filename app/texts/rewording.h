#pragma once

// Of tours: what is shown in place of each text, to see whether another language has room. Null: the text itself.
inline std::string (*Reworded)(const std::string& text) = nullptr;
