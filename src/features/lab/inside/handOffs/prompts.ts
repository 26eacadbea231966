import type { DuviVozGroup, DuviVozItem, DuviVozReel } from '@/wire/lab'
import { stationOf } from '../filters/matching'

/** What the lab writes into the chat for the owner to read and send. */

const listed = (names: readonly string[] = []) => names.join(', ')

export const promptForItem = (item: DuviVozItem) =>
  [
    `🧪 [Repo Değerlendirme: ${item.name}]`,
    `Repo Linki: ${item.repo_url ?? ''}`,
    `İstasyon & Rol: ${stationOf(item)} — ${item.agent_role ?? ''}`,
    `Hedef Projeler: ${listed(item.target_projects)}`,
    `Kullanım Amacı: ${item.use_case ?? ''}`,
    ...(item.ai_proposal ? [`Tovin Ön-Önerisi: ${item.ai_proposal}`] : []),
    ...(item.user_note ? [`Notum / Yönlendirmem: ${item.user_note}`] : []),
    '',
    'Bu repoyu/yeteneği sistemimize ve ilgili departmana nasıl entegre edeceğimizi detaylandırıp kurulumunu başlatır mısın?',
  ].join('\n')

export const promptForGroup = (group: DuviVozGroup, items: readonly DuviVozItem[]) =>
  [
    `🧪 [Grup Mimari & Uyumluluk Değerlendirmesi: ${group.name}]`,
    `Departman: ${group.department ?? ''}`,
    `Hedef Projeler: ${listed(group.target_projects ?? group.default_projects)}`,
    '',
    'Seçili Repolar:',
    ...items
      .filter(({ group_id, status }) => group_id === group.id && status !== 'rejected')
      .map(({ name, phase = '' }) => `- ${name} (${phase})`),
    '',
    'Bu gruptaki repoların birbirleriyle uyumlu çalışma mimarisini kurgulayıp Faz 1 olanların kurulumunu başlatır mısın?',
  ].join('\n')

export const promptForReel = ({ line, username, url = '', transcript = '' }: DuviVozReel) =>
  [
    `🎬 [Instagram Reels İncelemesi — Satır ${line ?? ''} | @${username || 'instagram'}]`,
    `Bağlantı: ${url}`,
    'Metin / İçerik:',
    transcript,
    '',
    'Bu gönderideki aracı/yöntemi hangi projemizde nasıl kullanabiliriz?',
  ].join('\n')

export const promptForFirstPhase = (items: readonly DuviVozItem[]) =>
  [
    "⚡ Repo Laboratuvarında Faz 1 (Hemen Kurulacak) olarak onayladığımız şu çekirdek repo ve skill paketlerini Tovin'ya kurup departmanlarımıza bağlayalım:",
    '',
    ...items
      .filter(({ status, phase = '' }) => status === 'approved' && phase.includes('Faz 1'))
      .map(({ name, repo_url = '' }) => `- ${name} (${repo_url})`),
  ].join('\n')
