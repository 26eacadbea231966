import type { DuviVozStation } from '@/wire/lab'

/** The desk of one venture that stands beside the catalog's stations and works within the limits of finance. */
export const tirunStation = {
  station_no: 10,
  code: 'TIRUN_QUANT',
  icon: '💹',
  name: 'Tovin.Tirun ➔ Kuant (Kripto & Algoritmik Trading)',
  focus: 'Tirun girişiminin kripto ve algoritmik işlem masası; finans departmanının limitleri içinde çalışır.',
  handoff_rule:
    'Strateji geriye dönük testten ve ajan konseyinin oyundan geçer; emir ancak 9. Finans & Bütçe limiti izin verirse verilir.',
  sub_roles: [
    {
      id: 'Tirun.1',
      name: 'Tirun.1 Backtest & Emir İcra',
      desc: 'Stratejileri geçmiş veride dener, onaylananların emirlerini verir.',
    },
    {
      id: 'Tirun.2',
      name: 'Tirun.2 Beş Çekirdek Kuant Stratejisi',
      desc: 'Trend, ortalamaya dönüş, arbitraj, piyasa yapıcılığı ve volatilite stratejilerini yürütür.',
    },
    {
      id: 'Tirun.3',
      name: 'Tirun.3 Ajan Oylama Konseyi',
      desc: 'Analist, trader ve risk ajanları her işlemi ayrı ayrı oylar.',
    },
    {
      id: 'Tirun.4',
      name: 'Tirun.4 Makro, On-Chain & Tahmin Piyasası',
      desc: 'Makro veriyi, zincir üstü hareketleri ve tahmin piyasalarını sinyale çevirir.',
    },
  ],
} satisfies DuviVozStation
