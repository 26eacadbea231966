/** The layer's panel rises into its place and sinks out of it. */
export const risingPanel = {
  enterActiveClass:
    'transition duration-300 ease-settle [&>section]:transition [&>section]:duration-300 [&>section]:ease-settle',
  enterFromClass: 'opacity-0 [&>section]:translate-y-16',
  leaveActiveClass: 'transition duration-200 [&>section]:transition [&>section]:duration-200',
  leaveToClass: 'opacity-0 [&>section]:translate-y-8',
}
