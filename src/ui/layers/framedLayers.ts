/*
 * In a frame, steps back are those of the page around it. A framed page of ours tells that page through its frame's
 * element whether something lies over it, and is told through its window to close what lies on top.
 */

export const layersInFrame = 'layers-in-frame'
export const closeInFrame = 'close-in-frame'
