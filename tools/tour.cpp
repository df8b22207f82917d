#include "engine/drive.h"

int main(int count, char** words) {
  for (int i = 1; i < count; ++i) Tour::run(words[i]);
}
