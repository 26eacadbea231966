import type { Task } from '../catalog/records'

/** Says where a prompt comes from: "[Tovin • Satış • Kutay]". */
export const origin = (...place: (string | undefined)[]) => `[${place.filter(Boolean).join(' • ')}]`

export const taskRequest = (place: (string | undefined)[], { title, desc }: Task, request: string) =>
  [`🎯 ${origin(...place)}`, `📌 Görev: ${title}`, `📋 Kapsam: ${desc}`, '', request].join('\n')

export const greeting = (project: string, agent: string) =>
  `🎯 ${origin(project, agent)}\n` +
  `Merhaba ${agent}, ${project} projesi kapsamındaki sorumlulukların ve bekleyen görevlerin için çalışmaya başlayalım.`
