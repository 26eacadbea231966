/** Where each venture runs for everybody, and where its next release is tried out. */
export const ventureAddresses = {
  pendro: { production: 'https://pendro.example', staging: 'https://staging.pendro.example' },
  kuloterin: { production: 'https://kuloterin.example', staging: 'https://staging.kuloterin.example' },
  tirun: { production: 'https://tirun.example', staging: 'https://staging.tirun.example' },
  yorun: { production: 'https://yorun.example', staging: 'https://staging.yorun.example' },
}
