import type { FeatureStep } from '../../../src/wire/factory.ts'

type Step = Omit<FeatureStep, 'id' | 'status'> & { content: string }

/** The way of every feature. Its files come to lie in a folder of its own. */
export const steps: Step[] = [
  {
    code: 'S1',
    title: 'Kapsam ve Kabul Ölçütleri',
    desc: 'Özelliğin kime ne kazandırdığını ve ne zaman bitmiş sayılacağını yazar.',
    agentName: 'Ergin',
    skill: 'prd-writer',
    expectedFile: 'SCOPE.md',
    content: '## Kabul ölçütleri\n\n- Kullanıcı işi tek ekranda bitirir.\n- Yarım kalan iş kaybolmaz.',
  },
  {
    code: 'S2',
    title: 'Mimari ve Şema',
    desc: 'Dokunulacak servisleri, tabloları ve geri dönüş yolunu belirler.',
    agentName: 'Mete',
    skill: 'system-design',
    expectedFile: 'DESIGN.md',
    content: '## Karar\n\nVar olan servis genişletilir, yeni tablo açılmaz.',
  },
  {
    code: 'S3',
    title: 'Kırmızı Testler',
    desc: 'Kabul ölçütlerini, kod yokken kırılan testlere çevirir.',
    agentName: 'Bora',
    skill: 'test-first',
    expectedFile: 'TESTS.md',
    content: '## Testler\n\n18 senaryo yazıldı, 18 senaryo doğru nedenle kırmızı.',
  },
  {
    code: 'S4',
    title: 'Kodlama',
    desc: 'Testleri geçen en sade çözümü kurar.',
    agentName: 'Demir',
    skill: 'minimal-code',
    expectedFile: 'CHANGES.md',
    content: '## Değişiklikler\n\n7 dosya değişti, 18 test yeşil.',
  },
  {
    code: 'S5',
    title: 'Ekran ve Görsel Denetim',
    desc: 'Ekranı tasarım sistemine bağlar ve telefonda dener.',
    agentName: 'Damla',
    skill: 'visual-regression',
    expectedFile: 'VISUAL_REPORT.md',
    content: '## Görsel denetim\n\nTelefon, tablet ve masaüstünde fark yok.',
  },
  {
    code: 'S6',
    title: 'Staging Dağıtımı',
    desc: 'Sürümü canlının eşi olan ortamda açar ve baştan sona dener.',
    agentName: 'Doğan',
    skill: 'staging-deploy',
    expectedFile: 'STAGING.md',
    content: '## Staging\n\nDağıtım 4 dakika sürdü, 42 adımın 42’si geçti.',
  },
]
