import { createDevices, type Devices } from './access/devices.ts'
import { createDeviceFacts, type DeviceFactsDesk } from './access/facts.ts'
import { createPace, type Pace } from './agent/pace.ts'
import { type Additions, createAdditions } from './chat/additions.ts'
import { type Announcements, createAnnouncements } from './chat/announcements.ts'
import { createReminders, type Reminders } from './cockpit/reminders.ts'
import { createDelivery, type Delivery } from './chat/delivery.ts'
import { createLedger, type Ledger } from './chat/ledger.ts'
import { createTasks, type Tasks } from './chat/tasks.ts'
import { createTurns, type Turns } from './chat/turns.ts'
import { type Closing, createClosing } from './conversations/closing.ts'
import { type Conversations, createConversations } from './conversations/conversations.ts'
import { createTopics, type Topics } from './conversations/topics.ts'
import { createTranscripts, type Transcripts } from './conversations/transcripts.ts'
import { createShares, type Shares } from './files/shares.ts'
import { createFactory, type Factory } from './factory/factory.ts'
import { createFiles, type Files } from './files/store.ts'
import { createLab, type Lab } from './lab/lab.ts'
import { createSockets, type Sockets } from './live/sockets.ts'
import { createPreferences, type Preferences } from './preferences/preferences.ts'
import { createProjects, type Projects } from './projects/projects.ts'
import { createQueue, type Queue } from './queue/queue.ts'
import { createStarter, type Starter } from './queue/starter.ts'
import { createOutbox, type Outbox } from './reconciliation/outbox.ts'
import { createReconciliation, type Reconciliation } from './reconciliation/reconciliation.ts'
import { openRecords, type Records } from './records/records.ts'
import { createRelease, type ReleaseDesk } from './release/release.ts'
import { createReports, type Reports } from './reports/reports.ts'
import { createProviderAccounts, type ProviderAccountsDesk } from './connections/accounts/providerAccounts.ts'
import type { Settings } from './settings.ts'
import { type Accounts, createAccounts } from './users/accounts.ts'
import { createRights, type Rights } from './users/rights.ts'
import { createRoles, type Roles } from './users/roles.ts'
import { createSignIns, type SignIns } from './users/signIns.ts'
import { createVoice, type Voice } from './voice/transcripts.ts'

/** Everything that the company keeps and does. Its parts reach each other through this record when they are called. */
export interface Company {
  settings: Settings
  records: Records
  sockets: Sockets
  pace: Pace
  release: ReleaseDesk
  preferences: Preferences
  devices: Devices
  deviceFacts: DeviceFactsDesk
  accounts: Accounts
  roles: Roles
  signIns: SignIns
  rights: Rights
  projects: Projects
  transcripts: Transcripts
  files: Files
  shares: Shares
  conversations: Conversations
  closing: Closing
  topics: Topics
  queue: Queue
  providerAccounts: ProviderAccountsDesk
  ledger: Ledger
  announcements: Announcements
  tasks: Tasks
  turns: Turns
  additions: Additions
  starter: Starter
  delivery: Delivery
  voice: Voice
  factory: Factory
  outbox: Outbox
  reports: Reports
  reminders: Reminders
  lab: Lab
  reconciliation: Reconciliation
}

export function openCompany(settings: Settings): Company {
  const company = { settings } as Company
  company.records = openRecords(settings.data)
  company.sockets = createSockets(company)
  company.pace = createPace(settings.agentSpeed)
  company.release = createRelease(company)
  company.preferences = createPreferences(company)
  company.devices = createDevices(company)
  company.deviceFacts = createDeviceFacts(company)
  company.accounts = createAccounts(company)
  company.roles = createRoles(company)
  company.signIns = createSignIns(company)
  company.projects = createProjects(company)
  company.files = createFiles(company)
  company.shares = createShares(company)
  company.transcripts = createTranscripts(company)
  company.conversations = createConversations(company)
  company.rights = createRights(company)
  company.closing = createClosing(company)
  company.topics = createTopics(company)
  company.queue = createQueue(company)
  company.providerAccounts = createProviderAccounts(company)
  company.ledger = createLedger(company)
  company.announcements = createAnnouncements(company)
  company.tasks = createTasks(company)
  company.turns = createTurns(company)
  company.additions = createAdditions(company)
  company.starter = createStarter(company)
  company.delivery = createDelivery(company)
  company.voice = createVoice(company)
  company.factory = createFactory(company)
  company.outbox = createOutbox(company)
  company.reports = createReports(company)
  company.reminders = createReminders(company)
  company.lab = createLab(company)
  company.reconciliation = createReconciliation(company)
  plantFirst(company)
  return company
}

/** What is there from the beginning. */
export function plantFirst({ accounts, projects, roles }: Company) {
  projects.plantFirst()
  accounts.plantFirst()
  roles.plantFirst()
}
