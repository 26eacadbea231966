/** What a persona does for a venture, by the venture's key and the persona's id. */
export const missions: Record<string, Record<string, string>> = {
  pendro: {
    kutay:
      "Pendro'nun otel, restoran ve fırınlara uzanan satış hunisini kurar; liste fiyatını ve indirim sınırlarını belirler.",
    gorkem: "Yunanistan'daki rakip hamur işi üreticilerinin fiyatlarını ve yeni ürünlerini bölge bölge izler.",
    ergin: 'Gıda güvenliği ve soğuk zincir kurallarını, üretimden teslimata kadar uygulanabilir iş adımlarına çevirir.',
    demir: 'Şeflerin haftalık siparişini iki dokunuşla verdiği toptan sipariş portalını geliştirir.',
    koray: 'Şeflerle tadımları düzenler, tekliflerini izler ve uzun süreli alım sözleşmelerini hazırlar.',
    oguz: 'Koli başına hammadde, taşıma ve fire maliyetini hesaplar; her müşteride kalan marjı gösterir.',
    isil: 'El yapımı ürünün lezzetini gösteren kataloğu, etiketi ve soğuğa dayanıklı ambalajı tasarlar.',
  },
  tirun: {
    kutay: "Tirun'un savunma ve durumsal farkındalık platformu için ürün yönünü ve ilk müşteri grubunu belirler.",
    gorkem: 'Uçak, gemi ve uydu hareketlerini yayınlayan açık kaynakları bulur, güvenilirliğini karşılaştırır.',
    ilter: 'Binlerce canlı nesneyi akıcı biçimde gösteren üç boyutlu yerküreyi kurar ve geliştirir.',
    mete: 'Konum ve zaman taşıyan telemetri kayıtlarını hızla aranabilen uzamsal bir veri modelinde düzenler.',
    damla: 'Harekât odası ekranını baskı altında ve karanlıkta dener, otuz saniyede bulunamayan bilgiyi öne taşır.',
    bati: 'Sahte konum yayınları ve yetki aşımı gibi saldırılarla platformu yalıtılmış ortamda sınar.',
  },
  kuloterin: {
    kutay: "KuloTerin'in önce hangi şehirde ve hangi esnaf grubuyla büyüyeceğini belirler.",
    gorkem: "Avrupa'daki Türk işletmelerini meslek ve şehir bazında haritalandırır, eksik kalan hizmetleri bulur.",
    demir: 'Esnaf rehberi ile pazar yerini tek kayıt üzerinden çalıştıran altyapıyı geliştirir.',
    damla: 'Kayıt, arama ve sipariş yollarını üç dilde dener, esnafın takıldığı adımları düzelttirir.',
    ulas: 'Dernekler ve mahalle gruplarıyla rehberi duyurur, memnun ustaların hikâyelerini paylaşır.',
    deniz: 'Esnafın ve müşterilerin sorularını kendi dillerinde cevaplar, kalıcı bir bilgi bankasında toplar.',
  },
  'qelmarin-fintech': {
    kutay: "Qelfora'nın e-fatura ve muhasebe hizmeti için gelir modelini ve muhasebeci ortaklığını kurar.",
    gorkem: 'Yunan vergi idaresinin arayüz ve mevzuat değişikliklerini yürürlük tarihleriyle takip eder.',
    demir: 'Faturaları imzalayıp vergi idaresine bir kez ve sırası bozulmadan gönderen çekirdeği geliştirir.',
    pars: 'Yüzde 24, 13 ve 6 KDV hesaplarının sonradan değiştirilemediğini ve doğru imzalandığını denetler.',
    oguz: 'Faturaları banka hareketleriyle eşleştirir ve her mali değişikliğin denetim izini korur.',
  },
  yorun: {
    kutay: "Yorun'un çevrim içi eğitim yaklaşımını, öğrenme hedeflerini ve veliye verdiği sözü belirler.",
    gorkem: 'Çocukların iki dilde öğrenme alışkanlıklarını ve benzer eğitim uygulamalarının eksiklerini araştırır.',
    demir: 'Derslerin bağlantı olmadan da sürdüğü, ilerlemenin cihazlar arasında eşitlendiği altyapıyı kurar.',
    damla: 'Ders ve oyunları gerçek tabletlerde dener, çocuğun yardımsız ilerleyebildiğini doğrular.',
  },
  tovin: {
    kutay: 'Tovin çekirdek sisteminde 7 departmanı, 19 uzman ajanı ve bütün girişimleri aynı hedefte buluşturur.',
  },
}
