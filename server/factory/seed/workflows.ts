import type { FactoryWorkflow } from '../../../src/wire/factory.ts'

/** What the factory's desk knows of a playbook beyond its tasks. */
export const workflowFacts: Record<string, Partial<FactoryWorkflow>> = {
  'wf-01': { trigger_condition: 'Kurucu yeni bir ürün fikrini onayladığında' },
  'wf-02': { trigger_condition: 'Yayındaki ürüne yeni bir istek geldiğinde' },
  'wf-03': { trigger_condition: 'Canlıda müşteriyi durduran bir hata görüldüğünde' },
  'wf-10': {
    trigger_condition: 'Her pazartesi, haftanın konusu seçildiğinde',
    pipeline: [
      { step: 1, desk: 'Fikir', agent: 'Kutay', output: 'Haftanın konusu ve tek cümlelik kancası' },
      { step: 2, desk: 'Senaryo', agent: 'Ulaş', output: 'Kırk saniyelik senaryo ve sahne listesi' },
      { step: 3, desk: 'Karakter', agent: 'Alaz', output: 'Yüzü, sesi ve kostümü sabit karakter kareleri' },
      { step: 4, desk: 'Kurgu', agent: 'Alaz', output: 'Altyazılı dikey video' },
      { step: 5, desk: 'Kapak', agent: 'Işıl', output: 'Kapak görseli ve ilk yorum' },
      { step: 6, desk: 'Yayın', agent: 'Ulaş', output: 'Yayın paketi ve yayın saati' },
    ],
  },
}
