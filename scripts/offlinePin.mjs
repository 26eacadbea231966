import { pbkdf2Sync, randomBytes } from 'node:crypto'
import { createInterface } from 'node:readline/promises'

// Writes a PIN as `src/config/yorun.ts` keeps it. It is asked for, so that it stays out of the shell's history.
const ROUNDS = 600_000
const terminal = createInterface({ input: process.stdin, output: process.stderr })
const pin = (await terminal.question('PIN: ')).trim()
terminal.close()
const salt = randomBytes(16)
console.log([ROUNDS, salt.toString('hex'), pbkdf2Sync(pin, salt, ROUNDS, 32, 'sha256').toString('hex')].join(':'))
