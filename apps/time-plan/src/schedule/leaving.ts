import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';

const textPrefix = 'vandrel.app.time.admin.schedule.leave';
export type NotifyAnswer = 'SaveForLater' | 'Notify';

/**
 * Asks whether employees should be notified of changed shifts before the user leaves. Returns
 * undefined if the user closes the dialog without an answer.
 */
export async function askToNotify(): Promise<NotifyAnswer | undefined> {
  const question = {
    header: `${textPrefix}.title`,
    text: `${textPrefix}.text`,
    autoId: 'vandrel.app.time.admin.dialogs.schedulesnotifyemployeesprompt',
    actions: [
      {
        actionId: 'SaveForLater' satisfies NotifyAnswer,
        actionName: `${textPrefix}.later`,
        isDefault: false,
      },
      {
        actionId: 'Notify' satisfies NotifyAnswer,
        actionName: `${textPrefix}.notify`,
        isDefault: true,
      },
    ],
  };
  const look = {
    appendClassName: 'schedulesNotifyEmployeesPrompt-dialog',
    width: 560,
    showClose: true,
    closeByEscape: true,
    closeByDocument: true,
  };
  const { value } = await inject(IVandrelDialogService).ask(question, look).closePromise;
  return value === 'SaveForLater' || value === 'Notify' ? value : undefined;
}
