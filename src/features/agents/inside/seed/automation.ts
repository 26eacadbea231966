type Automation = [number: string, system: string, desc: string, progress: number]

/** What runs by itself once an agent has set it up, by the agent's id. */
export const automations: Record<string, Automation[]> = {
  'strateji-yonetici': [
    ['36', 'Executive Briefing', 'Günün kararlarını ve bekleyen onayları tek sayfada toplar.', 95],
    ['56', 'Goal Tracker', 'Çeyrek hedeflerindeki sapmayı kendiliğinden bildirir.', 85],
    ['30', 'Meeting Notes', 'Toplantı kaydından kararları ve sorumluları çıkarır.', 90],
    ['31', 'Action Follow-up', 'Sözü verilen işleri tarihinde hatırlatır.', 80],
    ['32', 'Weekly Report', 'Haftanın ilerlemesini departmanlara göre özetler.', 100],
  ],
  'strateji-kaynak': [['33', 'Capacity Planner', 'Bekleyen işlerin yükünü ajanlara göre dağıtır.', 70]],
  'pazar-arastirma': [
    ['42', 'Competitor Watch', 'Rakiplerin fiyat ve duyuru değişikliklerini izler.', 90],
    ['43', 'Trend Radar', 'Sektörde yükselen konuları kaynaklarıyla listeler.', 85],
    ['55', 'Survey Analyst', 'Anket yanıtlarını konulara ayırır ve özetler.', 75],
  ],
  'pazar-prd': [
    ['52', 'Requirement Writer', 'Görüşme notlarını kabul ölçütlü gereksinimlere çevirir.', 80],
    ['49', 'Feedback Sorter', 'Gelen önerileri özelliklere göre kümeler.', 85],
    ['50', 'Release Notes', 'Sürümdeki değişiklikleri kullanıcı diliyle yazar.', 95],
  ],
  'tasarim-uiux': [['15', 'Screen Auditor', 'Yeni ekranları erişilebilirlik kurallarıyla denetler.', 75]],
  'tasarim-marka': [
    ['12', 'Visual Template Maker', 'Duyuru metninden markaya uygun görsel taslağı üretir.', 85],
    ['51', 'Brand Voice Checker', 'Metinleri marka diliyle karşılaştırır ve düzeltir.', 80],
  ],
  'yazilim-db': [['14', 'Query Tuner', 'Yavaş sorguları bulur ve indeks önerir.', 90]],
  'yazilim-backend': [
    ['19', 'Code Reviewer', 'Değişiklikleri hata, güvenlik ve okunurluk için inceler.', 95],
    ['20', 'API Documenter', 'Uç noktaların belgesini koddan güncel tutar.', 85],
  ],
  'yazilim-qa': [['37', 'Test Writer', 'Kabul ölçütlerinden test taslakları çıkarır.', 80]],
  'devreye-sre': [
    ['21', 'Log Analyst', 'Kayıtlardaki olağan dışı artışları nedenleriyle bildirir.', 90],
    ['38', 'Incident Responder', 'Kesintide ilk adımları uygular ve nöbetçiyi çağırır.', 75],
    ['54', 'Cost Optimizer', 'Boşta duran sunucuları ve tasarrufu gösterir.', 80],
  ],
  'guvenlik-pentest': [['48', 'Vulnerability Scanner', 'Yeni duyurulan açıkları kullanılan paketlerde arar.', 90]],
  'guvenlik-secrets': [['47', 'Access Auditor', 'Kullanılmayan yetkileri bulur ve kaldırılmasını önerir.', 85]],
  'pazarlama-sosyal': [
    ['11', 'Content Planner', 'Aylık yayın takvimini kanallara göre doldurur.', 90],
    ['13', 'Post Writer', 'Tek konudan her kanala uygun gönderi yazar.', 95],
    ['28', 'Comment Responder', 'Yorumlara onaylı dille yanıt taslağı hazırlar.', 80],
  ],
  'pazarlama-reklam': [
    ['29', 'Ad Copy Tester', 'Reklam metinlerini küçük bütçeyle karşılaştırır.', 85],
    ['44', 'Search Optimizer', 'Sayfaların arama görünürlüğünü ve eksiklerini ölçer.', 80],
    ['45', 'Campaign Analyst', 'Kampanyaların kazandırdığını kanala göre hesaplar.', 75],
  ],
  'satis-b2b': [
    ['01', 'Lead Finder', 'Uygun firmaları ve yetkililerini açık kaynaklardan bulur.', 95],
    ['02', 'Lead Scorer', 'Adayları ihtiyaca ve büyüklüğe göre puanlar.', 90],
    ['04', 'Proposal Writer', 'Görüşme notundan kişiye özel teklif hazırlar.', 85],
    ['05', 'Follow-up Sender', 'Yanıtsız teklifler için zamanında takip metni yazar.', 95],
    ['17', 'Deal Forecaster', 'Açık tekliflerin kapanma olasılığını tahmin eder.', 75],
    ['18', 'CRM Updater', 'Görüşme sonuçlarını müşteri kaydına işler.', 90],
    ['24', 'Meeting Scheduler', 'Görüşme saatini iki tarafın takvimine göre ayarlar.', 100],
    ['25', 'Call Summarizer', 'Satış görüşmesini itiraz ve sonraki adımla özetler.', 90],
    ['53', 'Renewal Reminder', 'Biten sözleşmeleri yenileme önerisiyle hatırlatır.', 80],
  ],
  'satis-asistan': [
    ['03', 'Inbox Sorter', 'Gelen iletileri konuya ve aciliyete göre ayırır.', 95],
    ['08', 'Support Chat', 'Sık sorulanları bilgi bankasından yanıtlar.', 90],
    ['09', 'Ticket Router', 'Destek kaydını doğru kişiye iletir.', 85],
    ['10', 'Knowledge Base Writer', 'Çözülen sorulardan yardım yazısı çıkarır.', 80],
    ['16', 'Order Status Reporter', 'Sipariş durumunu müşteriye kendiliğinden bildirir.', 90],
    ['26', 'Review Collector', 'Teslimden sonra değerlendirme ister ve toplar.', 85],
    ['27', 'Churn Watch', 'Ayrılma belirtisi gösteren müşterileri haber verir.', 75],
    ['46', 'Translation Desk', 'Müşteri yazışmalarını iki dilde yürütür.', 95],
  ],
  'satis-sesli': [
    ['39', 'Phone Receptionist', 'Aramaları karşılar ve doğru kişiye aktarır.', 80],
    ['40', 'Appointment Caller', 'Randevuları telefonla doğrular.', 75],
    ['41', 'Voice Survey', 'Görüşme sonunda kısa memnuniyet sorusu sorar.', 70],
  ],
  'hukuk-mevzuat': [
    ['34', 'Contract Reviewer', 'Sözleşmedeki riskli maddeleri işaretler.', 85],
    ['35', 'Regulation Monitor', 'Mevzuat değişikliklerini projeye etkisiyle özetler.', 90],
  ],
  'hukuk-maliyet': [
    ['06', 'Invoice Reader', 'Gelen faturaları okur ve kalemlerine ayırır.', 95],
    ['07', 'Expense Sorter', 'Harcamaları bütçe kalemlerine işler.', 90],
    ['22', 'Cash Flow Forecaster', 'Üç aylık nakit durumunu tahmin eder.', 80],
    ['23', 'Payment Reminder', 'Vadesi yaklaşan alacakları nazikçe hatırlatır.', 100],
  ],
}
