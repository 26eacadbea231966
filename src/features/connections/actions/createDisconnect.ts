import { byStatus, createAction, type OrderReply, type ServiceAction, type ServiceNeighbours } from './createAction'

/** Ends the link with a service, and reads afterwards how it stands. What is special about one is given along. */
export const createDisconnect = (workspace: ServiceNeighbours, action: ServiceAction<void, OrderReply>) =>
  createAction(workspace, {
    takesNothing: true,
    succeeded: byStatus,
    failed: { otherwise: 'Bağlantı kesilemedi.', before: '⚠️ Hata: ' },
    ...action,
  })
