import type { DuviVozCatalog, DuviVozItem, DuviVozStation, IngestRequest } from '../../src/wire/lab.ts'

/**
 * Nothing is fetched here: what a find is good for is read off its address, its name and the owner's note.
 */

interface Subject {
  words: RegExp
  groupId: string
  station: string
  useCase: string
  strength: string
  risk: string
}

const subjects: Subject[] = [
  {
    words: /secur|guvenlik|scan|\btest|monitor|backup|yedek|alert|deploy|docker/,
    groupId: 'security_sre_qa',
    station: 'QA_SRE',
    useCase: 'Yayından önceki denetimleri ve canlıdaki izlemeyi güçlendirmek için.',
    strength: 'Hataları canlıya çıkmadan yakalamaya yardım eder',
    risk: 'Mevcut yayın kapılarıyla çakışmadığı denenmeli',
  },
  {
    words: /trad|kripto|crypto|quant|kuant|coin|borsa|finance|backtest/,
    groupId: 'crypto_quant',
    station: 'TIRUN_QUANT',
    useCase: 'Strateji araştırmasını ve geçmiş veri denemelerini hızlandırmak için.',
    strength: 'Kağıt hesapta risksiz denenebilir',
    risk: 'Canlı anahtar verilmeden önce finans limiti tanımlanmalı',
  },
  {
    words: /video|voice|audio|speech|tts|whisper|reel|youtube|\bses\b|instagram/,
    groupId: 'video_voice_youtube',
    station: 'MKT',
    useCase: 'Kısa video ve sesli içerik üretimini hızlandırmak için.',
    strength: 'Tek kaynaktan birden çok yayın çıkarılabilir',
    risk: 'Türkçe ses ve altyazı kalitesi ölçülmeli',
  },
  {
    words: /scrap|crawl|browser|osint|search|spider|tarayici|arastirma/,
    groupId: 'browser_osint',
    station: 'RES',
    useCase: 'Açık kaynaklardan düzenli bilgi toplamak için.',
    strength: 'Elle yapılan tarama işini üstlenir',
    risk: 'Hedef sitelerin kullanım koşulları denetlenmeli',
  },
  {
    words: /\bads?\b|market|crm|seo|campaign|reklam|lead|mail|whatsapp/,
    groupId: 'marketing_ads_crm',
    station: 'MKT',
    useCase: 'Talep toplamayı ve müşteriyle ilişkiyi düzene sokmak için.',
    strength: 'Satış ekibine giden talepleri tek yerde toplar',
    risk: 'Müşteri verisinin nerede saklandığı netleşmeli',
  },
  {
    words: /\bui\b|\bux\b|design|css|component|icon|tasarim|theme|font|figma/,
    groupId: 'ui_ux_design',
    station: 'BRAND',
    useCase: 'Ekranları daha hızlı ve tutarlı tasarlamak için.',
    strength: 'Hazır parçalar tasarım süresini kısaltır',
    risk: 'Mevcut marka renkleriyle uyarlanması gerekir',
  },
  {
    words: /legal|hukuk|kvkk|gdpr|translat|ceviri|lang(?:uage)?\b|assistant|asistan|calendar/,
    groupId: 'assistant_lang_legal',
    station: 'CHAT',
    useCase: 'Günlük yazışma, dil ve belge işlerini hafifletmek için.',
    strength: 'Tekrarlanan soruları ajana bırakır',
    risk: 'Sonuçları bir insanın gözden geçirmesi gerekir',
  },
]

const anything: Subject = {
  words: /./,
  groupId: 'agentic_core',
  station: 'DEV',
  useCase: 'Ajanların günlük işlerine yeni bir araç katmak için.',
  strength: 'Ajan bandına tek adım olarak eklenebilir',
  risk: 'Bakımının sürdüğü doğrulanmalı',
}

const hosts: [host: RegExp, type: string, source: string][] = [
  [/(?:^|\.)github\.com$/, 'GitHub Reposu', 'GitHub'],
  [/(?:^|\.)gitlab\.com$/, 'GitLab Reposu', 'GitLab'],
  [/(?:^|\.)huggingface\.co$/, 'Model / Space', 'HuggingFace'],
  [/(?:^|\.)pypi\.org$/, 'Python Paketi', 'PyPI'],
  [/(?:^|\.)npmjs\.com$/, 'NPM Paketi', 'NPM'],
  [/(?:^|\.)instagram\.com$/, 'Instagram Gönderisi', 'Instagram'],
]

const letters: Record<string, string> = { ğ: 'g', ü: 'u', ş: 's', ı: 'i', ö: 'o', ç: 'c', İ: 'i', I: 'i' }
const plain = (text: string) => text.replace(/[ğüşıöçİI]/g, (letter) => letters[letter]!).toLowerCase()

interface Origin {
  name: string
  type: string
  source: string
  repo_url?: string
  source_url?: string
}

/** What an address says of itself; null where it leads nowhere. */
export function originOf(link: string): Origin | null {
  const isOwnerAndName = /^[\w.-]{2,40}\/[\w.-]{2,60}$/.test(link)
  if (!isOwnerAndName && !/^[a-z][\w+.-]*:/i.test(link)) return { name: link, type: 'Araç Araması', source: 'Arama' }
  const address = parsed(isOwnerAndName ? `https://github.com/${link}` : link)
  if (!address || !['http:', 'https:'].includes(address.protocol) || /(?:^|\.)invalid$/.test(address.hostname))
    return null
  const [, type, source] = hosts.find(([host]) => host.test(address.hostname)) ?? ['', 'Web Aracı', address.hostname]
  const path = decoded(address.pathname)
    .split('/')
    .filter((part) => part && !['project', 'package', 'reel', 'p'].includes(part))
  const name =
    path
      .slice(0, 2)
      .join('/')
      .replace(/\.git$/, '') || address.hostname
  if (source === 'Instagram') return { name: `Instagram gönderisi ${name}`, type, source, source_url: address.href }
  return { name, type, source, repo_url: address.href }
}

function parsed(link: string): URL | null {
  try {
    return new URL(link)
  } catch {
    return null
  }
}

function decoded(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

type Wishes = Pick<
  IngestRequest,
  'user_guidance' | 'target_group_id' | 'target_project' | 'target_phase' | 'workflow_mode'
>

/** Judges a find from what it is called and what the owner says about it. */
export function analyse(
  origin: Omit<Origin, 'type' | 'source'>,
  { user_guidance: note, ...wishes }: Wishes,
  { departments, groups, projects }: Pick<DuviVozCatalog, 'departments' | 'groups' | 'projects'>,
): Partial<DuviVozItem> {
  const words = plain(`${origin.name} ${origin.repo_url ?? origin.source_url ?? ''} ${note}`.replace(/[-_/.]+/g, ' '))
  const chosen = groups.find(({ id }) => id === wishes.target_group_id)
  const subject =
    subjects.find(({ groupId, words: own }) => (chosen ? groupId === chosen.id : own.test(words))) ?? anything
  const group = chosen ?? groups.find(({ id }) => id === subject.groupId)
  const named = projects.filter((project) => words.includes(plain(project.short ?? project.name)))
  const targets = wishes.target_project === 'auto' ? named.map(({ name }) => name) : [wishes.target_project]
  const target_projects = targets.length ? targets : ['Tüm Projeler']
  const station = departments.find(({ code }) => code === subject.station)
  const place = `${station?.name ?? 'Tirun Kuant'} istasyonu`
  const reason = note
    ? `“${shortened(note)}” notuna göre ${target_projects.join(', ')} için ${place} uygun.`
    : `Adına ve adresine bakılırsa en çok ${place} işine yarar.`
  return {
    group_id: group?.id,
    department_code: subject.station,
    agent_role: roleOf(station),
    target_projects,
    phase: wishes.target_phase,
    use_case: subject.useCase,
    ai_proposal: `${reason} Önce küçük bir denemeyle başlayalım, sonucu buraya not edelim.`,
    compatibility: group?.synergy_peers?.length
      ? `${group.synergy_peers.join(', ')} ile birlikte değerlendirilmeli.`
      : 'Bilinen bir çakışma yok.',
    pros: [subject.strength, 'Tek başına denenip kolayca kaldırılabilir'],
    cons: [subject.risk],
    user_note: note,
  }
}

const roleOf = (station?: DuviVozStation) => station?.sub_roles?.[0]?.name ?? ''

const shortened = (note: string) => (note.length > 120 ? `${note.slice(0, 119).trim()}…` : note.trim())
