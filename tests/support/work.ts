/** How many milliseconds of the processor something takes; how busy the machine is otherwise does not matter. */
export function workOf(run: () => void): number {
  const began = process.cpuUsage()
  run()
  const { user, system } = process.cpuUsage(began)
  return (user + system) / 1000
}
