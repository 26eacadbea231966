import type { FactoryAgent } from '../../../src/wire/factory.ts'

/** Agents that work for one project only. */
export const projectAgents: Record<string, FactoryAgent[]> = {
  pendro: [
    {
      id: 'pendro-rota',
      name: 'Rota',
      avatar: '🚚',
      shortTitle: 'Teslimat Planlayıcı',
      title: 'Soğuk Zincir Teslimat & Rota Planlayıcısı',
      bio: 'Siparişleri sabah dörtte rotalara böler, soğuk zinciri bozmadan en kısa yolu seçer. Geciken teslimatı müşteriden önce haber verir.',
      focus: 'Rota planı, soğuk zincir, teslim saati',
      redLine: 'Soğuk zinciri kırılmış hiçbir ürünü yola çıkarmaz.',
      hasPendingApproval: true,
      lastReport: 'Attika kuzey rotası için ikinci araç kiralanmalı: haftalık 180 €. Onayınızı bekliyorum.',
      skills: [
        { name: 'route-planner', icon: '🗺️', type: 'Skill', desc: 'Teslimatları saat ve mesafeye göre sıralar.' },
        {
          name: 'cold-chain-watch',
          icon: '❄️',
          type: 'Soğuk Zincir',
          desc: 'Araçların sıcaklığını yol boyunca izler.',
        },
      ],
    },
    {
      id: 'pendro-tahsilat',
      name: 'Tahsin',
      avatar: '🧾',
      shortTitle: 'Tahsilat Takipçisi',
      title: 'Fatura & Tahsilat Takip Sorumlusu',
      bio: 'Vadesi yaklaşan faturaları nazikçe hatırlatır, ödemeleri banka hareketleriyle eşler. Uyuşmayan kuruşu bile not eder.',
      focus: 'Faturalar, vadeler, mutabakat',
      redLine: 'Mutabakatı yapılmamış hiçbir bakiyeyi kapatmaz.',
      hasPendingApproval: false,
      lastReport: 'Bu haftanın 14 faturası eşleştirildi, 2 ödeme bekleniyor.',
      skills: [{ name: 'invoice-match', icon: '🔗', type: 'Skill', desc: 'Banka hareketlerini faturalarla eşler.' }],
    },
  ],
}
