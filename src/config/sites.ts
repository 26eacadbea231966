/** Public web sites that the project list and the profile menu lead to. A path belongs to the page's own server. */
export const sites = {
  pendro: 'https://pendro.example/',
  nuSol: '/nu-sol/website/',
}
