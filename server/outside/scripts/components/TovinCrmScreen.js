/*
 * A small stand-in for the CRM screen, which others make. The page finds it by its name on the global scope, hands it
 * what the props name and hears its events.
 */
;(() => {
  const contacts = [
    { id: 'c-eleni', full_name: 'Eleni Markou', company: 'Fırın Markou', phone: '+302101234567', project_id: 'pendro' },
    { id: 'c-ali', full_name: 'Ali Kaya', company: 'Kaya Lojistik', phone: '+905321234567', project_id: 'pendro' },
    { id: 'c-anna', full_name: 'Anna Weber', company: 'Weber Reisen', phone: '+4930123456', project_id: 'kuloterin' },
  ]
  const reminders = { 'c-eleni': 'Sipariş onayını sor', 'c-anna': 'Sözleşme taslağını gönder' }

  document.head.append(
    Object.assign(document.createElement('link'), { rel: 'stylesheet', href: '/scripts/components/screens.css' }),
  )

  window.TovinCrmScreen = {
    props: ['activeProject', 'projects', 'isActive', 'reminderPingCounter', 'focusContactRequest'],
    emits: [
      'due-count-changed',
      'toast',
      'send-crm-prompt',
      'open-crm-chat',
      'start-crm-voice',
      'selected-contact-changed',
    ],
    setup(props, { emit }) {
      const { h, onMounted, reactive, ref, watch } = window.Vue
      const selected = ref(null)
      const due = reactive({ ...reminders })

      const tellDue = () => emit('due-count-changed', Object.keys(due).length)
      function select(contact) {
        selected.value = contact
        emit('selected-contact-changed', contact)
      }
      function finish({ id, full_name }) {
        delete due[id]
        tellDue()
        emit('toast', `${full_name}: hatırlatma tamamlandı.`)
      }
      onMounted(tellDue)
      watch(() => props.reminderPingCounter, tellDue)
      watch(
        () => props.focusContactRequest,
        (request) => select(contacts.find(({ id }) => id === request?.contactId) ?? selected.value),
      )

      const target = (contact) => ({ contact, projectId: contact?.project_id ?? props.activeProject?.id })
      const button = (label, action) =>
        h('button', { type: 'button', onClick: (event) => (event.stopPropagation(), action()) }, label)

      const row = (contact) =>
        h(
          'li',
          { key: contact.id, 'aria-current': selected.value?.id === contact.id, onClick: () => select(contact) },
          [
            h('p', [
              h('button', { type: 'button', class: 'name' }, contact.full_name),
              h('small', due[contact.id] ? `⏰ ${due[contact.id]}` : contact.company),
            ]),
            due[contact.id] && button('Tamamla', () => finish(contact)),
            button('Yazış', () => emit('open-crm-chat', target(contact))),
            button('Sesli', () => emit('start-crm-voice', target(contact))),
            button('Özetle', () => emit('send-crm-prompt', { ...target(contact), prompt: 'Son görüşmeleri özetle.' })),
          ],
        )

      return () =>
        h('div', { class: 'outside-screen' }, [
          h('header', [
            h('h2', `Kişiler · ${contacts.length}`),
            button('Komuta Merkezi', () => emit('open-crm-chat', target(null))),
          ]),
          h('ul', contacts.map(row)),
        ])
    },
  }
})()
