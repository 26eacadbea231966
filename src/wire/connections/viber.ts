/** The owner's messenger account, paired with the client that runs on the server. */
export interface ViberStatus {
  connected?: boolean
  phone_number?: string
  history_synced?: boolean
  device?: { desktop_running?: boolean }
}
