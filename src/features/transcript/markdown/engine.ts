/** What rendered texts are made with, and what a press in them does: none can be pressed before it is there. */
export { createProseClicks } from '../clicks/proseClicks'
export { createMarkdown } from './createMarkdown'
export { createGrowingText } from './growingText'
