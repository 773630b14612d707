import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';

export interface UnreadStatus {
  hasUnreadNotifications?: boolean;
  hasUnreadMessages?: boolean;
}

export const unreadStatusOperation = () =>
  dataOperationFactory<UnreadStatus>({
    callType: 'rest',
    method: 'GET',
    baseUrl: serviceBase('inappcommunication'),
    url: '/inappcommunication-rem/user/communications/unread-status',
    headers: { 'x-vndl-bizpn': 'CustomTasks:GlobalHeaderUnreadStatus' },
  });
