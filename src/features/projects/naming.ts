import { trLower } from '@/text/turkish'

const plain: Record<string, string> = { ğ: 'g', ü: 'u', ş: 's', ı: 'i', ö: 'o', ç: 'c' }

/** A name as a folder is called. */
export const folderNameFor = (name: string) =>
  trLower(name.trim())
    .replace(/[ğüşıöç]/g, (letter) => plain[letter]!)
    .replace(/[^a-z0-9_-]+/g, '-')
    .replace(/^-+|-+$/g, '')
