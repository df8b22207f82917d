#pragma once

namespace engine::App {

bool hasFocus();  // false while another window takes the keys; App::focused tells of each change

}  // namespace engine::App
