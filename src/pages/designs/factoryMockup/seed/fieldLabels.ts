/*
 * Chooses the wording of a task form by department id. One set is written out here, two come from
 * the shared text module, and general labels serve the rest.
 */
import { designLabels, generalLabels, marketLabels, type TaskFieldLabels } from '@/text/agents/structuredPrompt'

/** What a task's fields are called in its department, with an example in each. */
const labels: Record<string, TaskFieldLabels> = {
  pazar_urun: marketLabels,
  yazilim: {
    scopeLabel: 'Hedef Servis, Veritabanı veya Modül Kapsamı',
    scopePlaceholder: 'Örn: Sipariş şeması, API uç noktaları ve arayüz katmanı...',
    paramsLabel: 'Teknik Parametreler, Şema Alanları ve SLA Hedefi',
    paramsPlaceholder: 'Örn: P95 < 50ms yanıt süresi, GIN indeksleme, JWT doğrulama...',
    constraintsLabel: 'Mimari Kısıtlar, Güvenlik ve Birim Test Kuralları',
  },
  tasarim: designLabels,
}

/**
 * An id with no entry above gets the general labels, so a new department works before it has
 * wording of its own.
 */
export const buildFieldLabelsForDept = (id: string) => labels[id] ?? generalLabels
