#pragma once

// Texts for the user that several windows of the editor show.
constexpr int WrongEntry = 2344;
constexpr int UnfitForGateways = 2559; ///< Of a button that sends to several.
