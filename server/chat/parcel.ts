import { type Static, Type } from 'typebox'
import { Attachments, Nullable, Optional, Reply } from '../api.ts'

const Words = Optional(Nullable(Type.String({ maxLength: 500 })))

/** A prompt on its way to the agent, over the socket or over HTTP. Small senders leave out most of it. */
export const Parcel = Type.Object({
  action: Optional(Type.Union([Type.Literal('send'), Type.Literal('append')])),
  item_id: Optional(Type.String({ minLength: 1, maxLength: 200 })),
  prompt: Type.String(),
  attachments: Optional(Attachments),
  reply_to: Optional(Reply),
  conversation_id: Words,
  project_id: Words,
  subproject_id: Words,
  /** Only a title that the user chose. */
  title: Words,
  model: Optional(Type.String()),
  mode: Optional(Type.Union([Type.Literal('append'), Type.Literal('queue')])),
  force_queue: Optional(Type.Boolean()),
})

export type Parcel = Static<typeof Parcel>
