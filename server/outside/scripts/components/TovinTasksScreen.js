/* A small stand-in for the tasks screen, which others make. See TovinCrmScreen.js for how it meets the page. */
;(() => {
  const tasks = [
    { id: 't-1', title: 'Haftalık teslimat planını gözden geçir', project_id: 'pendro', work_mode: 'derin' },
    { id: 't-2', title: 'Yeni sürümün notlarını yaz', project_id: 'tovin', work_mode: 'hafif' },
    { id: 't-3', title: 'Rehberdeki eksik adresleri tamamla', project_id: 'kuloterin', work_mode: 'hafif' },
  ]
  const modes = { derin: 'Derin odak', hafif: 'Hafif iş' }

  window.TovinTasksScreen = {
    props: ['activeProject', 'projects', 'isActive', 'refreshCounter', 'focusTaskRequest'],
    emits: [
      'pending-count-changed',
      'toast',
      'send-task-prompt',
      'open-zen-chat',
      'start-zen-voice',
      'selected-task-changed',
    ],
    setup(props, { emit }) {
      const { computed, h, onMounted, ref, watch } = window.Vue
      const selected = ref(null)
      const done = ref([])
      const pending = computed(() => tasks.filter(({ id }) => !done.value.includes(id)))

      const tellPending = () => emit('pending-count-changed', pending.value.length)
      function select(task) {
        selected.value = task
        emit('selected-task-changed', task)
      }
      function finish(task) {
        done.value = [...done.value, task.id]
        emit('toast', { message: `"${task.title}" tamamlandı.` })
      }
      onMounted(tellPending)
      watch([pending, () => props.refreshCounter], tellPending)
      watch(
        () => props.focusTaskRequest,
        (request) => select(tasks.find(({ id }) => id === request?.taskId) ?? selected.value),
      )

      const projectId = () => props.activeProject?.id
      const button = (label, action) =>
        h('button', { type: 'button', onClick: (event) => (event.stopPropagation(), action()) }, label)

      const row = (task) =>
        h('li', { key: task.id, 'aria-current': selected.value?.id === task.id, onClick: () => select(task) }, [
          h('p', [h('button', { type: 'button', class: 'name' }, task.title), h('small', modes[task.work_mode])]),
          button('Bitti', () => finish(task)),
          button('Adım iste', () =>
            emit('send-task-prompt', { task, prompt: 'Sıradaki adımı öner.', attachments: [], projectId: projectId() }),
          ),
        ])

      return () =>
        h('div', { class: 'outside-screen' }, [
          h('header', [
            h('h2', `Bekleyen görevler · ${pending.value.length}`),
            button('Zen Odası', () => emit('open-zen-chat', { projectId: projectId() })),
            button('Sesli', () => emit('start-zen-voice', { projectId: projectId() })),
          ]),
          pending.value.length ? h('ul', pending.value.map(row)) : h('p', { class: 'none' }, 'Bekleyen görev yok.'),
        ])
    },
  }
})()
