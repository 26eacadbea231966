/*
 * What the connected services are given where nobody has said anything else. Empty values stay empty: a made-up
 * nameserver, address or number would take a real domain off the air or ring at a stranger's.
 */

/** Where the owner makes an access token for the database service. */
export const supabaseTokenPage = 'https://supabase.com/dashboard/account/tokens'

/** Where the owner finds the keys of the two further agents, and how such keys begin. */
export const abacusKeyPage = 'https://abacus.ai/'
export const abacusKeyPrefix = 's2_'
export const deepSeekKeyPage = 'https://platform.deepseek.com/api_keys'
export const deepSeekKeyPrefix = 'sk-'

/** The owner's WhatsApp line as the subscriptions screen shows it, and the server's page that links it. */
export const whatsAppLine = ''
export const whatsAppPage = ''

/** The DNS and edge provider. */
export const edge = {
  /** The two nameservers of the account. Those that the provider reports for it come first. */
  nameservers: [] as string[],
  /** The IPv4 address of the company's server, to which new zones lead. */
  originAddress: '',
  console: 'https://dash.cloudflare.com/',
  tokenPage: 'https://dash.cloudflare.com/profile/api-tokens',
}

export const registrars = {
  spaceshipApiManager: 'https://www.spaceship.com/application/api-manager/',
  /** The company's own Greek domain. */
  greekDomain: 'pendro.gr',
}

/** The company's channels at the social network; shown where the server does not name them. */
export const social = {
  page: { id: '104500000000001', name: 'Pendro Artisan' },
  username: 'pendro.ornek',
  accountId: '17840000000000001',
  advertisingAccountId: 'act_0000000001',
  tokenPage: 'https://developers.facebook.com/tools/explorer/',
}

export const companyMail = {
  mailbox: 'orvel@tovin.example',
  domain: 'tovin.example',
  /** Gets its mail set up from here: its records can always be written. */
  provisioningDomain: 'dulmo.example',
  catchAll: 'posta@dulmo.example',
  /** The secret that belongs to it is the server's. */
  clientId: '',
  appPasswordPage: {
    eu: 'https://accounts.zoho.eu/home#security/app_password',
    com: 'https://accounts.zoho.com/home#security/app_password',
  },
  apiConsole: { eu: 'https://api-console.zoho.eu/', com: 'https://api-console.zoho.com/' },
  exchangeHost: { eu: 'mx.zoho.eu', com: 'mx.zoho.com' },
  outgoingHost: { eu: 'smtp.zoho.eu', com: 'smtp.zoho.com' },
}

export const erp = {
  companyName: 'Pendro Artisan (Tovin)',
  apiAddress: 'https://api.zevadev.example/v1',
  maskedKey: '',
  user: 'Kullanıcı 1 • muhasebe@tovin.example',
  companyId: '-',
  invoiceSeriesId: '-',
  waybillSeriesId: '-',
  userAdministration: 'https://app.zevadev.example/settings/users',
  /** Signs in at the ERP, on the company's own server. */
  loginBridge: 'https://tovin.example/erp-giris',
}

/** The payment that is checked against a customer's invoices. */
export const checkedPayment = {
  amount: 1284.5,
  reference: 'ORNEK-0930',
  customer: '999999999',
  bank: 'Örnek Banka',
  date: '30.09.2026',
  month: 'Eylül',
  year: 2026,
  invoiceCount: 3,
  invoiceNumbers: '#1041 - #1043',
}

export const telephony = {
  subscriberNumber: '',
  socialAlias: 'hat@tovin.example',
  sipAddress: 'sip.netgsm.com.tr',
  pages: {
    membership: 'https://netgsm.example/uyelik',
    numbers: 'https://netgsm.example/0850',
    tariffs: 'https://netgsm.example/ses-tarifeleri',
    application: 'https://netgsm.example/basvuru',
  },
  /** A line for a new project begins with these. */
  newLine: { domain: 'pendro.example', number: '' },
}

export const messengers = {
  /** The owner's own numbers. */
  viberNumber: '',
  telegramNumber: '',
  /** Who gets messages unless somebody else is named. */
  viberRecipient: '',
  supplier: 'Ana tedarikçi',
  exampleOrder: 'Καλημέρα, θα ήθελα 20 κιλά βούτυρο για αύριο.',
  telegramSignIn: 'https://my.telegram.org/auth',
  telegramApps: 'https://my.telegram.org/apps',
}
