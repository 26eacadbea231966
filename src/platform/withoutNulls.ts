/** Null says here: none, or no longer. A missing one leaves things as they are. */
const fieldsWithNone = new Set(['current_tool', 'is_closed', 'pending_close', 'reply_to', 'subproject_id'])

/** Some servers write null where they have nothing to say: such a field is taken out, and found missing by everybody. */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null) return value
  for (const [name, inner] of Object.entries(value)) {
    if (inner !== null) withoutNulls(inner)
    else if (!Array.isArray(value) && !fieldsWithNone.has(name)) delete value[name as keyof Value]
  }
  return value
}
