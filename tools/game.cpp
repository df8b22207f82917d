// The game itself. Settings and the first scene come from the command line: --scene NAME, --set NAME=VALUE.
int main() { return App::run({}); }
