import type { FastifyBaseLogger, FastifyInstance, FastifyTypeProvider, RawServerDefault } from 'fastify'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Type, type Static, type TSchema } from 'typebox'
import type { Attachment } from '../src/wire/attachments.ts'
import type { ReplyTo } from '../src/wire/prompts.ts'

interface CheckedInput extends FastifyTypeProvider {
  validator: this['schema'] extends TSchema ? Static<this['schema']> : unknown
}

/** The application as the families of routes see it: the types of what comes in follow from a route's schema. */
export type Api = FastifyInstance<RawServerDefault, IncomingMessage, ServerResponse, FastifyBaseLogger, CheckedInput>

// The forms that many requests share.

export const Optional = Type.Optional
export const Nullable = <Schema extends TSchema>(schema: Schema) => Type.Union([schema, Type.Null()])
export const oneOf = <Word extends string>(...words: Word[]) => Type.Union(words.map((word) => Type.Literal(word)))
/** The most that an approved device sends at once, but for files. */
export const largestBody = 4 * 1024 * 1024
/** An identifier as clients and servers make them. */
export const Id = Type.String({ minLength: 1, maxLength: 200 })
export const Attachments = Type.Array(Type.Unsafe<Attachment>(Type.Object({})))
export const Reply = Nullable(Type.Unsafe<ReplyTo>(Type.Object({})))
export const ConversationQuery = Type.Object({ conversation_id: Optional(Type.String()) })

/** A request that is answered with the given status and a text for the user. */
export class Refusal extends Error {
  readonly statusCode: number

  constructor(statusCode: number, detail: string) {
    super(detail)
    this.statusCode = statusCode
  }
}
