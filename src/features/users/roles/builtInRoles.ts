import { allModules, allSubjects } from './catalog.ts'
import type { Role } from './records'

const yorun = (student_panel: boolean, parent_panel: boolean, allowed_subjects = allSubjects) => ({
  student_panel,
  parent_panel,
  allowed_subjects: [...allowed_subjects],
})

/** Their order counts: what names no role means the last of them. */
export const builtInRoles = (): Role[] => [
  {
    id: 'master',
    backend_id: 'admin_master',
    name: 'Ana Yönetici (Admin / Master)',
    icon: '👑',
    badge: 'Tam Yetkili',
    description: 'Tüm sistem, projeler, terminaller ve kullanıcı/cihaz yönetimine tam yetkili yönetici hesabı.',
    allowed_projects: ['*'],
    tovin_modules: [...allModules],
    yorun_permissions: yorun(true, true),
    is_system: true,
  },
  {
    id: 'parent',
    backend_id: 'parent',
    name: 'Ebeveyn / Alt Yönetici',
    icon: '👨‍👧',
    badge: 'Aile & Denetim',
    description: 'Tovin Yorun projesinde öğrenci çalışma takibi, sınav performansı ve veli gözetim paneli erişimi.',
    allowed_projects: ['tovin', 'yorun'],
    tovin_modules: ['chat', 'duvivoz'],
    yorun_permissions: yorun(true, true),
    is_system: false,
  },
  {
    id: 'student',
    backend_id: 'student',
    name: 'Öğrenci (Yorun Eğitim)',
    icon: '🎒',
    badge: 'Eğitim & Sınav',
    description:
      'Tovin Yorun projesinde çift dilli dersler, öğrenci çalışma paneli, soru çözümü ve alıştırmalara erişim.',
    allowed_projects: ['yorun'],
    tovin_modules: ['chat'],
    yorun_permissions: yorun(true, false),
    is_system: false,
  },
  {
    id: 'user',
    backend_id: 'user',
    name: 'Standart Kullanıcı',
    icon: '👤',
    badge: 'Temel Erişim',
    description: 'Sistem genelinde temel kullanıcı hesabı; temel sohbet ve izin verilen projelere erişim.',
    allowed_projects: ['tovin'],
    tovin_modules: ['chat'],
    yorun_permissions: yorun(false, false, []),
    is_system: true,
  },
]
