import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page, tile } from '@vandrel/framework/manifests';

const notifications = component(() => import('./notifications/notifications-app'), 'NotificationsApp');
const messages = component(() => import('./messages/messages-app'), 'MessagesApp');

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    InAppCommNotificationsAdmApp: notifications,
    InAppCommNotificationsApp: notifications,
    InAppCommMessagesAdmApp: messages,
    InAppCommMessagesApp: messages,
    InAppCommMessagesAppAdv: messages,
    InAppCommAdminViewAllTodosApp: component(() => import('./admin/person-todos'), 'InAppCommAdminViewAllTodosApp'),
  },
  tiles: {
    TodoTasksTile: tile(
      page(() => import('./admin/todos-tile'), 'TodoTasksTile'),
      { title: 'todos.title', on: ['TALENT_DASHBOARD_ADM'] },
    ),
    OWN_TODOS_TILE: tile(
      page(() => import('./notifications/own-todos-tile'), 'OwnTodosTile'),
      { title: 'todos.title', on: ['TASKS'], at: 10, for: { apps: ['InAppCommNotificationsAdmApp'] } },
    ),
    NOTIFICATIONS_TILE: tile(
      page(() => import('./notifications/notifications-tile'), 'NotificationsTile'),
      {
        title: 'notifications.title',
        on: ['DASHBOARD_ADM', 'DASHBOARD_EMP'],
        at: 40,
        for: { apps: ['InAppCommNotificationsAdmApp', 'InAppCommNotificationsApp'] },
      },
    ),
  },
};
