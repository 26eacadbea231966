import { expect, it } from 'vitest'
import type { VoiceDraft } from '@/wire/voice'
import { type Destination, destinationOf, type Situation } from './destination'
import type { VoiceRequestMeta } from './request'

const draft: VoiceRequestMeta = {
  requestId: 'vreq_1',
  originConvId: 'here',
  originConvTitle: 'Ödeme',
  originProjId: 'tovin',
  originSubId: null,
  isRefiningNow: false,
  editingTargetId: null,
  isEditingQueued: false,
  placeholderQueueId: null,
  directSendAfter: false,
  directSendMode: 'queue',
  isForViewer: false,
  reply_to: null,
  attachments: [],
  tookThemAlong: false,
  startedAt: 0,
}
const sent = { ...draft, directSendAfter: true }
const queuedEdit = { ...draft, editingTargetId: 'q1', isEditingQueued: true }
const sentEdit = { ...draft, editingTargetId: 'm1' }
const viewed = { ...draft, isForViewer: true }

const idle: Situation = { isViewerOpen: false, openConversationId: 'here', editedId: null, isOccupied: false }
const elsewhere = { openConversationId: 'there' }
const viewing = { isViewerOpen: true }
const another = { ...viewing, askedAbout: 'another document' }
const dispatched = { server_dispatched: true }

type Case = [what: string, VoiceRequestMeta | null, Partial<VoiceDraft>, Partial<Situation>, Destination]

it.each<Case>([
  ['a draft is read over first', draft, {}, {}, 'card'],
  ['also where its speaker is by then', draft, {}, elsewhere, 'card'],
  ['a draft joins the question about a document', draft, {}, viewing, 'viewer'],
  ['but not one that corrects what stands in the card', { ...draft, isRefiningNow: true }, {}, viewing, 'card'],

  ['a prompt that the server has sent shows its turn', sent, dispatched, {}, 'turn'],
  ['to somebody who went elsewhere it is told', sent, dispatched, elsewhere, 'notice'],
  ['the page sends what the server did not', sent, {}, {}, 'send'],
  ['into the conversation where it began', sent, {}, elsewhere, 'background'],
  ['which is left for an empty project, too', sent, {}, { openConversationId: null }, 'background'],
  ['in a new chat nobody has left anything', { ...sent, originConvId: '' }, {}, elsewhere, 'send'],
  ['an open document does not take a prompt of the chat', sent, {}, viewing, 'send'],

  ['a waiting prompt is corrected in place', queuedEdit, {}, { editedId: 'q1' }, 'edit'],
  ['whichever way the recording was ended', { ...queuedEdit, directSendAfter: true }, {}, { editedId: 'q1' }, 'edit'],
  ['another edit gets nothing of it', queuedEdit, {}, { editedId: 'q2' }, 'card'],
  ['nor does a document', queuedEdit, {}, viewing, 'card'],
  ['an edit gets no words of another recording', draft, {}, { editedId: 'q1' }, 'card'],
  ['nor those of a prompt of its own', sent, {}, { editedId: 'q1' }, 'send'],
  ['a sent prompt is corrected at once', { ...sentEdit, directSendAfter: true }, {}, { editedId: 'm1' }, 'edit'],
  ['or read over first', sentEdit, {}, { editedId: 'm1' }, 'card'],
  ['and never becomes a second one', { ...sentEdit, directSendAfter: true }, {}, {}, 'card'],

  ['words about a document stay with it', viewed, {}, viewing, 'viewer'],
  ['and leave from there', { ...viewed, directSendAfter: true }, {}, viewing, 'viewerSend'],
  ['but wait where another one is read by then', { ...viewed, directSendAfter: true }, {}, another, 'viewer'],
  ['unless the server has sent them', { ...viewed, directSendAfter: true }, dispatched, viewing, 'notice'],
  ['once it is closed they are read over', { ...viewed, directSendAfter: true }, {}, {}, 'card'],

  ['the draft of another device comes to an idle page', null, {}, {}, 'foreignDraft'],
  ['but disturbs nobody', null, {}, { isOccupied: true }, 'nowhere'],
  ['and what another device sends is its own affair', null, { direct_send: true }, {}, 'nowhere'],
])('%s', (_, request, result, situation, destination) => {
  expect(destinationOf(result, request, { ...idle, ...situation })).toBe(destination)
})
