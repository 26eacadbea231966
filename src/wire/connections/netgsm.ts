/** The company's switchboard in the cloud, and the browser that the server drives on the provider's pages. */
export interface NetgsmStatus {
  connected?: boolean
  account?: { subscriber_no?: string }
  browser_pilot?: BrowserPilot
  project_lines?: ProjectPhoneLine[]
}

export interface BrowserPilot {
  active_url?: string
  page_title?: string
  headings?: string[]
  screenshot_url?: string
  /** What it did last. */
  action_note?: string
  /** The page wants to see a human: the owner goes on himself. */
  captcha_gate?: { gated?: boolean; message?: string }
  wizard_options?: PilotStep[]
}

/** A step that the page offers. */
export interface PilotStep {
  label: string
  url?: string
  action?: string
}

export interface ProjectPhoneLine {
  project_id: string
  phone_number?: string
  social_email_alias?: string
  voice_agent_persona?: string
  telegram_bot?: { handle?: string }
  whatsapp_cloud_api?: { voice_calls_policy?: string }
}
