/*
 * Stocks the approval desk with its first entry. createApprovalDesk spreads this array into its
 * own ref, so adding or approving there leaves the list here as it was.
 */
import type { PendingApproval } from './pendingApproval'

/**
 * Keep each id unique, since approvePendingAction filters by id and would take out every entry
 * that shares it.
 */
export const pendingApprovals: PendingApproval[] = [
  {
    id: 'appr-1',
    project: 'Pendro',
    tagClass: 'green',
    title: 'Attika HoReCa B2B Soğuk E-Posta & Numune Teklifi',
    agent: 'Koray (Satış & SDR)',
    timeAgo: '14 dk önce',
    summary: "Attika'daki 48 fırın ve otel için Yunanca yazılmış, ücretsiz numune tadımı öneren bir teklif hazırlandı.",
    plainAnalogy:
      'Kapısını çalacağımız 48 dükkân için birer tepsi ve üzerine adı yazılmış birer kart hazırladık. Siz evet demeden hiçbir tepsi mutfaktan çıkmaz.',
    whyItMatters:
      'Taslak, sızıntı denetiminden ve inceleme kapısından hatasız geçti. Kurucu onayı olmadan dışarıdaki hiçbir adrese e-posta gönderilmez.',
    batchTotal: 48,
    batchCompleted: 38,
    batchFailed: 4,
  },
]
