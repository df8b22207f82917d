#pragma once

// The canvases that lie over each other on the screen, by the sortingOrder that layouts give them. A scene may use all
// numbers up to the top bar's.
namespace DrawingOrder {

inline constexpr int Background = -100;
inline constexpr int Scene = 0;
inline constexpr int TopBar = 100;
inline constexpr int FadeOverScene = 103;        // headings and corners of scenes lie in front of the top bar
inline constexpr int LoadingBehindPopups = 150;  // while the player has to answer one
inline constexpr int Popups = 200;
inline constexpr int ForemostPopups = 300;
inline constexpr int Toast = 400;
inline constexpr int Wait = 500;
inline constexpr int LoadingIndicator = 600;
inline constexpr int TouchScreen = 1000;  // sparks where the player touches

}  // namespace DrawingOrder
