import type { FloorPipelineStep, FloorRoom } from '../floorPlan/rooms'

/** One tall column, on a canvas of 760 × 1160. */
export const floorRoomsMobile: FloorRoom[] = [
  { id: 'all', name: 'Tüm Katı Göster', icon: '🌐', cx: 380, cy: 580, w: 760, h: 1160 },
  { id: 'm-room-dept-1', name: '1. Yönetim', icon: '🏛️', cx: 380, cy: 102, w: 720, h: 160 },
  { id: 'm-room-dept-2', name: '2. Tasarım', icon: '🎨', cx: 380, cy: 262, w: 720, h: 160 },
  { id: 'm-room-dept-3', name: '3. Yazılım', icon: '⚡', cx: 380, cy: 422, w: 720, h: 160 },
  { id: 'm-room-dept-4', name: '4. Güvenlik', icon: '🛡️', cx: 380, cy: 580, w: 720, h: 155 },
  { id: 'm-room-dept-5', name: '5. Pazarlama', icon: '🚀', cx: 380, cy: 735, w: 720, h: 155 },
  { id: 'm-room-dept-6', name: '6. Finans', icon: '💰', cx: 380, cy: 890, w: 720, h: 150 },
  { id: 'm-room-dept-7', name: '7. Hukuk', icon: '⚖️', cx: 380, cy: 1045, w: 720, h: 155 },
]

/** A grid, on a canvas of 1440 × 920. */
export const floorRoomsDesktop: FloorRoom[] = [
  { id: 'all', name: 'Tüm Katı Göster', icon: '🌐', cx: 720, cy: 460, w: 1440, h: 920 },
  { id: 'room-dept-1', name: '1. Yönetim', icon: '🏛️', cx: 360, cy: 180, w: 640, h: 280 },
  { id: 'room-dept-2', name: '2. Tasarım', icon: '🎨', cx: 1080, cy: 180, w: 640, h: 280 },
  { id: 'room-dept-3', name: '3. Yazılım', icon: '⚡', cx: 360, cy: 460, w: 640, h: 280 },
  { id: 'room-dept-4', name: '4. Güvenlik', icon: '🛡️', cx: 1080, cy: 460, w: 640, h: 280 },
  { id: 'room-dept-5', name: '5. Pazarlama', icon: '🚀', cx: 270, cy: 740, w: 460, h: 280 },
  { id: 'room-dept-6', name: '6. Finans', icon: '💰', cx: 720, cy: 740, w: 460, h: 280 },
  { id: 'room-dept-7', name: '7. Hukuk', icon: '⚖️', cx: 1170, cy: 740, w: 460, h: 280 },
]

/** The way of a piece of work through the rooms. */
export const floorPipelineSteps: FloorPipelineStep[] = [
  { id: 'step-01', name: 'SOURCES', deptId: '1', agent: 'Görkem', desc: 'Pazar, Trend & Kaynak Keşfi' },
  { id: 'step-02', name: 'DOWNLOAD', deptId: '1', agent: 'Kutay', desc: 'İş Modeli & Sinyal Çözümleme' },
  { id: 'step-03', name: 'KEEP RAW', deptId: '7', agent: 'Deniz', desc: 'Kanonik Tohum & Kurumsal Hafıza' },
  { id: 'step-04', name: 'STANDARDISE', deptId: '2', agent: 'Işıl', desc: 'UI/UX & Tasarım Sistemleri' },
  { id: 'step-05', name: 'STORE', deptId: '3', agent: 'Mete', desc: 'Veritabanı Şeması & Migration' },
  { id: 'step-06', name: 'VALIDATE', deptId: '4', agent: 'Pars', desc: 'Siber Güvenlik & Kod Zafiyet Denetimi' },
  { id: 'step-07', name: 'REPAIR', deptId: '3', agent: 'Demir', desc: 'Clean Architecture & Otonom Yama' },
  { id: 'step-08', name: 'APPROVE', deptId: '1', agent: 'Aksakallar', desc: 'Kurucu Karar Masası & Onay' },
]
