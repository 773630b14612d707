import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';

const notifications = lazyHostedComponent(
  () => import('./notifications/notifications-app'),
  'NotificationsApp',
);
const messages = lazyHostedComponent(() => import('./messages/messages-app'), 'MessagesApp');

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    InAppCommNotificationsAdmApp: notifications,
    InAppCommNotificationsApp: notifications,
    InAppCommMessagesAdmApp: messages,
    InAppCommMessagesApp: messages,
    InAppCommMessagesAppAdv: messages,
    InAppCommAdminViewAllTodosApp: lazyHostedComponent(
      () => import('./admin/person-todos'),
      'InAppCommAdminViewAllTodosApp',
    ),
  },
  tiles: {
    TodoTasksTile: tile(
      lazyScreen(() => import('./admin/todos-tile'), 'TodoTasksTile'),
      { title: 'todos.title', pages: ['TALENT_DASHBOARD_ADM'] },
    ),
    OWN_TODOS_TILE: tile(
      lazyScreen(() => import('./notifications/own-todos-tile'), 'OwnTodosTile'),
      {
        title: 'todos.title',
        pages: ['TASKS'],
        position: 10,
        requires: { apps: ['InAppCommNotificationsAdmApp'] },
      },
    ),
    NOTIFICATIONS_TILE: tile(
      lazyScreen(() => import('./notifications/notifications-tile'), 'NotificationsTile'),
      {
        title: 'notifications.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_EMP'],
        position: 40,
        requires: { apps: ['InAppCommNotificationsAdmApp', 'InAppCommNotificationsApp'] },
      },
    ),
  },
};
