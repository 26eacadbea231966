/**
 * Picks the most telling argument of a tool call: command, place, prompt, summary, and otherwise
 * the arguments as JSON.
 */
const LONGEST_ARGUMENTS = 160
const LONGEST_PROMPT = 120

/** What a tool was called with, on one line. */
export function formatToolArgs(args: unknown): string {
  if (!args) return ''
  if (typeof args === 'string') return args.slice(0, LONGEST_ARGUMENTS)
  const { CommandLine, Path, TargetFile, AbsolutePath, query, Prompt, toolSummary } = args as Record<string, unknown>
  if (CommandLine) return String(CommandLine).slice(0, LONGEST_ARGUMENTS)
  // `||` skips empty strings, so a blank `Path` doesn't hide a `TargetFile`.
  const place = Path || TargetFile || AbsolutePath || query
  if (place) return String(place)
  if (Prompt) return String(Prompt).slice(0, LONGEST_PROMPT)
  if (toolSummary) return String(toolSummary).trim()
  // `JSON.stringify` throws on circular values and on a BigInt.
  try {
    return JSON.stringify(args).slice(0, LONGEST_ARGUMENTS)
  } catch {
    return ''
  }
}
