/** What a task's fields are called in its department, with an example in each. */
export interface MockupFieldLabels {
  /**
   * Scope and parameters each have a label with a placeholder beside it.
   */
  scopeLabel: string
  scopePlaceholder: string
  paramsLabel: string
  paramsPlaceholder: string
  /**
   * The constraints have a label only, so a form has no example text to take from here for them.
   */
  constraintsLabel: string
}

/**
 * Keys are department ids. The type accepts any string, so a mistyped key raises no error: its
 * department silently gets the general wording.
 */
const labels: Record<string, MockupFieldLabels> = {
  pazar_urun: {
    scopeLabel: 'Hedef Pazar, Ülke ve Kullanıcı Segmenti',
    scopePlaceholder: 'Örn: Türkiye & Yunanistan B2B/B2C pazarı, hedef kullanıcı profili...',
    paramsLabel: 'Analiz Edilecek Rakipler ve Gelir Modeli Parametreleri',
    paramsPlaceholder: 'Örn: Rakip fiyatlandırması, abonelik/komisyon oranları, değer önerisi...',
    constraintsLabel: 'Pazar Araştırma ve Ürün Doğrulama Kriterleri',
  },
  yazilim: {
    scopeLabel: 'Hedef Servis, Veritabanı veya Modül Kapsamı',
    scopePlaceholder: 'Örn: Sipariş şeması, API uç noktaları ve arayüz katmanı...',
    paramsLabel: 'Teknik Parametreler, Şema Alanları ve SLA Hedefi',
    paramsPlaceholder: 'Örn: P95 < 50ms yanıt süresi, GIN indeksleme, JWT doğrulama...',
    constraintsLabel: 'Mimari Kısıtlar, Güvenlik ve Birim Test Kuralları',
  },
  tasarim: {
    scopeLabel: 'Hedef Ekranlar, Cihaz Türü ve Kullanıcı Akışı',
    scopePlaceholder: 'Örn: Mobil ve Masaüstü görünüm, Bento Grid ekran akışı...',
    paramsLabel: 'Tasarım Sistemi, Renk Paleti ve Etkileşim Parametreleri',
    paramsPlaceholder: 'Örn: Koyu cam görünüm, yardımcı sınıflı bileşenler, mikro etkileşimler...',
    constraintsLabel: 'Ergonomi, Erişilebilirlik ve Çözünürlük Standartları',
  },
}

/**
 * Stands in for a department without an entry above, so it has to make sense for any kind of task.
 */
const general: MockupFieldLabels = {
  scopeLabel: 'Görev Hedef Kapsamı ve Modül Tanımı',
  scopePlaceholder: 'Bu görevin uygulanacağı modül, sistem veya hedef kapsam...',
  paramsLabel: 'Özel Parametreler, Ölçütler ve Teknik Girdiler',
  paramsPlaceholder: 'Görevde kullanılacak temel parametreler ve performans kriterleri...',
  constraintsLabel: 'Kalite, Güvenlik ve Operasyonel Kısıtlar',
}

/**
 * An id such as 'hukuk_finans' has no entry and gets the general labels. The shared object itself
 * is returned, so a caller that changed a field would change it for later cards too.
 */
export const buildFieldLabelsForDept = (id: string) => labels[id] ?? general
